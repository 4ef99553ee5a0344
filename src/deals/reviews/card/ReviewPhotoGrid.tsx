import { StyleSheet, View } from 'react-native';

import { Photo } from '@/data/media/Photo';
import { useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

import type { ReviewPhoto } from '../review';
import { TileGrid } from '../TileGrid';

const GAP = 6;

type ReviewPhotoGridProps = {
  photos: ReviewPhoto[];
  containerWidth: number;
  /** Stamped on saved copies. */
  reviewerName: string;
  /** Whether a photo opens full screen. */
  interactive?: boolean;
};

export function ReviewPhotoGrid({ photos, containerWidth }: ReviewPhotoGridProps) {
  const theme = useTheme();
  if (photos.length === 0) return null;
  const side = Math.floor((containerWidth - 2 * GAP) / 3);
  const tile = {
    flex: 1,
    overflow: 'hidden',
    borderRadius: Radius.sm,
    backgroundColor: theme.photoWell,
  } as const;

  return (
    <View style={{ maxWidth: containerWidth }}>
      <TileGrid gap={GAP}>
        {photos.map(({ id, storage_path }) => (
          <View key={id} style={tile}>
            <Photo path={storage_path} displayWidth={side} style={StyleSheet.absoluteFill} />
          </View>
        ))}
      </TileGrid>
    </View>
  );
}
