import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { publicPhotoUrl } from '@/data/backend';
import { Photo } from '@/data/media/Photo';
import { DeferredImageViewer } from '@/image-viewer/DeferredImageViewer';
import type { ViewerImage } from '@/image-viewer/viewer-image';
import { Pressable } from '@/ui/controls/Pressable';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

import type { ReviewPhoto } from '../review';
import { TileGrid } from '../TileGrid';

const GAP = 6;

const toViewerImage = (photo: ReviewPhoto, label: string): ViewerImage => ({
  id: photo.id,
  uri: publicPhotoUrl(photo.storage_path),
  width: photo.width ?? undefined,
  height: photo.height ?? undefined,
  filename: `brivola-review-${photo.id}.jpg`,
  watermark: { label },
});

type ReviewPhotoGridProps = {
  photos: ReviewPhoto[];
  containerWidth: number;
  /** Stamped on saved copies. */
  reviewerName: string;
  /** Whether a photo opens full screen. */
  interactive?: boolean;
};

export function ReviewPhotoGrid({
  photos,
  containerWidth,
  reviewerName,
  interactive = true,
}: ReviewPhotoGridProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const [openIndex, setOpenIndex] = useState<number | null>(null);
  if (photos.length === 0) return null;
  const side = Math.floor((containerWidth - 2 * GAP) / 3);
  const tile = {
    flex: 1,
    overflow: 'hidden',
    borderRadius: Radius.sm,
    backgroundColor: theme.photoWell,
  } as const;

  function renderTile({ id, storage_path }: ReviewPhoto, index: number) {
    const photo = <Photo path={storage_path} displayWidth={side} style={StyleSheet.absoluteFill} />;
    return interactive ? (
      <Pressable
        key={id}
        // Browsers know no image button, and would be left without a role.
        accessibilityRole={process.env.EXPO_OS === 'web' ? 'button' : 'imagebutton'}
        accessibilityLabel={translate('reviews.photos.open', {
          index: index + 1,
          count: photos.length,
        })}
        feedback="fade"
        onPress={() => setOpenIndex(index)}
        style={tile}
      >
        {photo}
      </Pressable>
    ) : (
      <View key={id} style={tile}>
        {photo}
      </View>
    );
  }

  return (
    <View style={{ maxWidth: containerWidth }}>
      <TileGrid gap={GAP}>{photos.map(renderTile)}</TileGrid>
      {interactive && (
        <DeferredImageViewer
          visible={openIndex !== null}
          images={photos.map((photo) => toViewerImage(photo, reviewerName))}
          initialIndex={openIndex ?? 0}
          onClose={() => setOpenIndex(null)}
        />
      )}
    </View>
  );
}
