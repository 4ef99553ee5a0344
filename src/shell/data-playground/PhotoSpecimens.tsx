import { useState } from 'react';
import { View } from 'react-native';

import { useSearchListings } from '@/data/listings/search';
import { Photo } from '@/data/media/Photo';
import { pickAvatarImage } from '@/data/media/pick';
import { uploadAvatar } from '@/data/media/upload';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { Specimen } from '@/ui/gallery/Specimen';
import { useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

const SIDE = 88;
const TILE = { width: SIDE, height: SIDE, borderRadius: Radius.md };

function AvatarSpecimen() {
  const [path, setPath] = useState<string>();

  async function pickAvatar() {
    const picked = await pickAvatarImage();
    if (picked) setPath(await uploadAvatar(picked));
  }

  return (
    <Specimen title="Picking and uploading an avatar" stacked>
      <Button variant="secondary" title="Pick an avatar" onPress={() => void pickAvatar()} />
      <View testID="uploaded">
        <Photo path={path} original style={TILE} accessibilityLabel="Stored" />
      </View>
    </Specimen>
  );
}

export function PhotoSpecimens() {
  const { photoWell } = useTheme();
  const path = useSearchListings().data?.pages[0]?.[0]?.photo_paths?.[0];
  const tile = { displayWidth: SIDE, style: [TILE, { backgroundColor: photoWell }] };
  return (
    <>
      <Specimen title="Photo: filling, whole, failed, failed with a fallback">
        <Photo {...tile} path={path} />
        <Photo {...tile} path={path} contentFit="contain" />
        <Photo {...tile} path="listing/missing.jpg" accessibilityLabel="Missing" />
        <Photo {...tile} path="listing/missing.jpg" fallback={<Text>Fallback</Text>} />
      </Specimen>
      <AvatarSpecimen />
    </>
  );
}
