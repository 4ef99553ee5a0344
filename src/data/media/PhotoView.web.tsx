import { Image, type ImageProps, type ImageSource } from 'expo-image';
import type { SyntheticEvent } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

type PhotoViewProps = Omit<ImageProps, 'source' | 'placeholder'> & {
  source: ImageSource;
  placeholder?: ImageSource;
};

const BARE_INPUTS = new Set<string>([
  'source',
  'placeholder',
  'contentFit',
  'placeholderContentFit',
  'cachePolicy',
  'recyclingKey',
  'transition',
  'priority',
  'draggable',
  'style',
  'accessibilityLabel',
  'onError',
] satisfies (keyof PhotoViewProps)[]);

/** A browser marks a picture that it can't load, while the next copy is tried. */
const hide = ({ currentTarget }: SyntheticEvent<HTMLImageElement>) =>
  currentTarget.style.setProperty('visibility', 'hidden');

const FILL = { position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' } as const;

/**
 * A photo that only has to fill its box is a bare picture over its placeholder. The library's view is
 * drawn several times a load and measures the page each time, which makes lists stutter.
 */
export function PhotoView(props: PhotoViewProps) {
  const { source, placeholder, contentFit, transition, style, accessibilityLabel, onError } = props;
  const { priority, draggable } = props;
  const isBare = contentFit === 'cover' && Object.keys(props).every((key) => BARE_INPUTS.has(key));
  if (!isBare || typeof transition !== 'number') {
    // Its fade hides for good what arrives after the screen was covered for a while.
    return <Image {...props} transition={0} accessibilityLabel={accessibilityLabel ?? ''} />;
  }

  const fadeIn = transition > 0 && { opacity: 0, transition: `opacity ${transition}ms` };
  return (
    <View style={[{ overflow: 'hidden' }, style as StyleProp<ViewStyle>]}>
      {placeholder && (
        <img alt="" src={placeholder.uri} decoding="async" style={FILL} onError={hide} />
      )}
      <img
        alt={accessibilityLabel ?? ''}
        src={source.uri}
        decoding="async"
        loading={priority === 'low' ? 'lazy' : undefined}
        draggable={draggable}
        style={{ ...FILL, ...fadeIn }}
        onLoad={({ currentTarget }) => currentTarget.style.removeProperty('opacity')}
        onError={(event) => {
          hide(event);
          onError?.({ error: `Failed to load image from url: ${source.uri}` });
        }}
      />
    </View>
  );
}
