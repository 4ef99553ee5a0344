import type { ImageErrorEventData, ImageProps } from 'expo-image';
import { useEffect, useState, type ComponentProps, type ReactNode } from 'react';
import { PixelRatio, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { publicPhotoUrl } from '@/data/backend';
import { Icon } from '@/ui/controls/Icon';
import { useTheme } from '@/ui/theme';

import { PhotoView } from './PhotoView';
import { reportPhotoFailure } from './report-photo-failure';
import { useFurtherTries } from './useFurtherTries';
import {
  initialPhotoLoadPhase,
  isOriginalPhotoPhase,
  MEDIA_ACCEPT,
  mediaVariantSource,
  mediaWidth,
  nextPhotoLoadPhase,
  type PhotoLoadPhase,
} from './variants';

type PhotoProps = Omit<ImageProps, 'source' | 'placeholder'> & {
  /** A path in storage, as the database names it. */
  path?: string | null;
  /** A ready address; wins over `path`. */
  uri?: string | null;
  /** How wide the photo is drawn, in points: decides how large a copy is loaded. */
  displayWidth?: number;
  /** Shows the stored photo itself instead of a resized copy. */
  original?: boolean;
  /** Names the photo in the cache when its address changes and the picture doesn't. */
  cacheKey?: string;
  /** The photo to show meanwhile, usually the same one in a smaller size. */
  placeholderPath?: string | null;
  placeholderWidth?: number;
  /** Takes the place of the grey tile when the photo can't be loaded. */
  fallback?: ReactNode;
};

const seen = new Set<string | undefined>();

/** A photo fades in the first time only: one that moves to another view doesn't vanish for that. */
function FadingPhoto({ transition, ...photo }: ComponentProps<typeof PhotoView>) {
  const { uri } = photo.source as { uri?: string };
  const [isNew] = useState(() => !seen.has(uri));
  useEffect(() => void seen.add(uri), [uri]);
  return <PhotoView {...photo} transition={isNew ? transition : 0} />;
}

/** Looks again for a photo behind what stands in for it. */
function LostPhoto({
  onLoad,
  onError,
  children,
  ...photo
}: Pick<
  PhotoProps,
  'path' | 'uri' | 'displayWidth' | 'original' | 'cacheKey' | 'onLoad' | 'onError'
> & { children: ReactNode }) {
  const { isTrying, fail } = useFurtherTries();
  return (
    <>
      {children}
      {isTrying && (
        <Photo
          {...photo}
          style={styles.unseen}
          onLoad={onLoad}
          onError={(event) => {
            fail();
            onError?.(event);
          }}
        />
      )}
    </>
  );
}

/** Tries a resized copy twice, then the stored photo, and ends as a neutral tile. */
export function Photo({
  path,
  uri,
  displayWidth,
  original = false,
  cacheKey,
  placeholderPath,
  placeholderWidth = 640,
  fallback,
  cachePolicy = 'memory-disk',
  transition = 150,
  contentFit = 'cover',
  recyclingKey,
  style,
  accessibilityLabel,
  onError,
  ...imageProps
}: PhotoProps) {
  const theme = useTheme();
  const [pixelRatio] = useState(() => PixelRatio.get());
  const [load, setLoad] = useState<{ identity: string; phase: PhotoLoadPhase }>();

  const address = uri || (path ? publicPhotoUrl(path) : null);
  if (!address) return null;

  const mode = original ? 'original' : 'variant';
  const identity = [address, displayWidth, pixelRatio, mode, cacheKey].join('|');
  const phase = load?.identity === identity ? load.phase : initialPhotoLoadPhase(original);

  if (phase === 'failed') {
    const photo = { path, uri, displayWidth, original, cacheKey };
    return (
      <LostPhoto {...photo} onLoad={() => setLoad(undefined)} onError={onError}>
        {fallback ?? (
          <View
            accessible={accessibilityLabel !== undefined}
            role={accessibilityLabel ? 'img' : 'none'}
            accessibilityLabel={accessibilityLabel}
            style={[
              style as StyleProp<ViewStyle>,
              styles.tile,
              { backgroundColor: theme.photoWell },
            ]}
          >
            <Icon name="image-outline" size="xl" color={theme.borderHover} />
          </View>
        )}
      </LostPhoto>
    );
  }

  const variant = (of: string, width: number | undefined) =>
    mediaVariantSource(of, { width: mediaWidth(width, pixelRatio), accept: MEDIA_ACCEPT });

  const handleError = (event: ImageErrorEventData) => {
    const next = nextPhotoLoadPhase(phase, original);
    setLoad({ identity, phase: next });
    if (next !== 'failed') return;
    reportPhotoFailure(address, event.error, path ? 'public-storage' : 'uri');
    onError?.(event);
  };

  return (
    <FadingPhoto
      {...imageProps}
      // A new view makes each retry a load of its own.
      key={`${identity}:${phase}`}
      recyclingKey={`${recyclingKey ?? identity}:${phase}`}
      source={{
        ...(isOriginalPhotoPhase(phase) ? { uri: address } : variant(address, displayWidth)),
        ...(cacheKey && { cacheKey }),
      }}
      placeholder={
        placeholderPath && !original
          ? variant(publicPhotoUrl(placeholderPath), placeholderWidth)
          : undefined
      }
      placeholderContentFit={contentFit}
      cachePolicy={cachePolicy}
      transition={transition}
      contentFit={contentFit}
      style={style}
      accessibilityLabel={accessibilityLabel}
      onError={handleError}
    />
  );
}

const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center' },
  unseen: { position: 'absolute', width: 1, height: 1, opacity: 0 },
});
