import { useSearchListings } from '@/data/listings/search';
import { Photo } from '@/data/media/Photo';
import { Text } from '@/ui/controls/Text';
import { Specimen } from '@/ui/gallery/Specimen';
import { useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

const SIDE = 88;
const TILE = { width: SIDE, height: SIDE, borderRadius: Radius.md };

export function PhotoSpecimens() {
  const { photoWell } = useTheme();
  const path = useSearchListings().data?.pages[0]?.[0]?.photo_paths?.[0];
  const tile = { displayWidth: SIDE, style: [TILE, { backgroundColor: photoWell }] };
  return (
    <Specimen title="Photo: filling, whole, failed, failed with a fallback">
      <Photo {...tile} path={path} />
      <Photo {...tile} path={path} contentFit="contain" />
      <Photo {...tile} path="listing/missing.jpg" accessibilityLabel="Missing" />
      <Photo {...tile} path="listing/missing.jpg" fallback={<Text>Fallback</Text>} />
    </Specimen>
  );
}
