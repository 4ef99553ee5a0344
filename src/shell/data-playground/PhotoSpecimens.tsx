import { useState } from 'react';
import { View } from 'react-native';

import { useSearchListings } from '@/data/listings/search';
import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';
import { Photo } from '@/data/media/Photo';
import { pickAvatarImage, pickImages } from '@/data/media/pick';
import { uploadAvatar } from '@/data/media/upload';
import { useListingUploads } from '@/sell/useListingUploads';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { Specimen } from '@/ui/gallery/Specimen';
import { useTheme } from '@/ui/theme';
import { Layout, Radius } from '@/ui/tokens';

const SIDE = 88;
const TILE = { width: SIDE, height: SIDE, borderRadius: Radius.md };

function UploadSpecimen() {
  const { enqueue, uploadedRows, progress } = useListingUploads();
  const [photos, setPhotos] = useState<LocalImage[]>([]);
  const [avatarPath, setAvatarPath] = useState<string>();

  async function pickPhotos() {
    const picked = await pickImages(MAX_LISTING_PHOTOS);
    setPhotos(picked);
    enqueue(picked);
  }
  async function pickAvatar() {
    const picked = await pickAvatarImage();
    if (picked) setAvatarPath(await uploadAvatar(picked));
  }

  const paths = progress.active ? [] : uploadedRows(photos).map((row) => row.storage_path);
  return (
    <Specimen title="Picking and uploading" stacked>
      <View style={Layout.wrap2}>
        <Button variant="secondary" title="Pick photos" onPress={() => void pickPhotos()} />
        <Button variant="secondary" title="Pick an avatar" onPress={() => void pickAvatar()} />
      </View>
      <Text testID="upload-statuses">{Object.values(progress.statuses).join(', ')}</Text>
      <View testID="uploaded" style={Layout.wrap2}>
        {[...paths, avatarPath].map((path) => (
          <Photo key={path ?? ''} path={path} original style={TILE} accessibilityLabel="Stored" />
        ))}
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
      <UploadSpecimen />
    </>
  );
}
