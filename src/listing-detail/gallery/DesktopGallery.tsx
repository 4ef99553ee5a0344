import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { FadeIn, FadeOut, LayoutAnimationConfig } from 'react-native-reanimated';

import type { ListingPhotoRow } from '@/data/listings/listing';
import { Photo } from '@/data/media/Photo';
import { detailPhotoWidths } from '@/listing-cards/photo-widths';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Motion, Radius, Shadows, Space } from '@/ui/tokens';

import { GalleryThumb } from './GalleryThumb';
import { PhotoButton, PLACEHOLDER_WIDTH } from './PhotoButton';

const THUMB_SLOTS = 4;

export type DesktopGalleryProps = {
  photos: ListingPhotoRow[];
  selectedIndex: number;
  onSelect: (index: number) => void;
  onOpen: (index: number) => void;
  /** Told the path of a photo that can't be shown. */
  onLost: (path: string) => void;
};

/** One photo whole in a square, over thumbnails that choose it. */
export function DesktopGallery({
  photos,
  selectedIndex,
  onSelect,
  onOpen,
  onLost,
}: DesktopGalleryProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { hero, tile } = detailPhotoWidths(useWindowDimensions().width, true);
  const shownIndex = selectedIndex < photos.length ? selectedIndex : 0;
  const shown = photos[shownIndex];
  const overflowCount = photos.length - THUMB_SLOTS;

  return (
    <View style={{ gap: Space.md }}>
      <PhotoButton
        onPress={() => onOpen(shownIndex)}
        style={{
          width: '100%',
          aspectRatio: 1,
          borderWidth: 1,
          borderColor: theme.border,
          borderRadius: Radius.lg - 2,
          ...Shadows.card,
        }}
      >
        {shown && (
          <LayoutAnimationConfig skipEntering skipExiting>
            <Animated.View
              key={shown.storage_path}
              entering={FadeIn.duration(Motion.quick)}
              exiting={FadeOut.duration(Motion.quick)}
              style={StyleSheet.absoluteFill}
            >
              <Photo
                path={shown.storage_path}
                displayWidth={hero}
                placeholderPath={shown.storage_path}
                placeholderWidth={shownIndex === 0 ? PLACEHOLDER_WIDTH : tile}
                contentFit="contain"
                priority="high"
                onError={() => onLost(shown.storage_path)}
                style={StyleSheet.absoluteFill}
              />
            </Animated.View>
          </LayoutAnimationConfig>
        )}
      </PhotoButton>
      {photos.length > 1 && (
        <View style={{ flexDirection: 'row', gap: Space.md }}>
          {photos.slice(0, THUMB_SLOTS).map(({ storage_path: path }, index) =>
            index === THUMB_SLOTS - 1 && overflowCount > 0 ? (
              <GalleryThumb
                key={path}
                path={path}
                onLost={onLost}
                size={tile}
                selected={false}
                overflowCount={overflowCount}
                accessibilityLabel={translate('imageViewer.open')}
                onPress={() => onOpen(index)}
              />
            ) : (
              <GalleryThumb
                key={path}
                path={path}
                onLost={onLost}
                size={tile}
                selected={index === shownIndex}
                accessibilityLabel={translate('imageViewer.counter', {
                  current: index + 1,
                  total: photos.length,
                })}
                onPress={() => onSelect(index)}
              />
            ),
          )}
        </View>
      )}
    </View>
  );
}
