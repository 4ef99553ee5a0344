import { useRouter } from 'expo-router';
import { useEffect, useRef, useState } from 'react';

import { useCreateImageSearch } from '@/data/listings/ai';
import type { LocalImage } from '@/data/media/local-image';
import { prepareListingPhotoForAnalysis } from '@/data/media/upload';
import { SelectField } from '@/ui/fields/SelectField';
import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';

import { imageSearchErrorKey, pickSearchPhoto } from './image-search';
import { ImageSearchOverlay } from './ImageSearchOverlay';

/** The overlay stays over the results screen while that one opens. */
const HIDE_DELAY_MS = 400;

type ImageSearchRuntimeProps = {
  openRequest: number;
  onPendingChange: (pending: boolean) => void;
};

export default function ImageSearchRuntime({
  openRequest,
  onPendingChange,
}: ImageSearchRuntimeProps) {
  const { translate } = useTranslate();
  const router = useRouter();
  const { mutateAsync: createImageSearch } = useCreateImageSearch();
  const [image, setImage] = useState<LocalImage | null>(null);
  const hideTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => () => clearTimeout(hideTimer.current), []);

  async function searchWith(source: string) {
    try {
      const picked = await pickSearchPhoto(source);
      if (!picked) return;
      clearTimeout(hideTimer.current);
      onPendingChange(true);
      setImage(picked);
      const imageSearchId = await createImageSearch(await prepareListingPhotoForAnalysis(picked));
      router.push({
        pathname: '/search/results',
        params: { imageSearchId, photoUri: picked.uri },
      });
      hideTimer.current = setTimeout(() => setImage(null), HIDE_DELAY_MS);
    } catch (error) {
      setImage(null);
      showToast({ tone: 'error', title: translate(imageSearchErrorKey(error)) });
    } finally {
      onPendingChange(false);
    }
  }

  return (
    <>
      <SelectField
        hideTrigger
        deferChangeUntilDismissed
        sheetSize="auto"
        label={translate('search.byPhoto')}
        placeholder={translate('search.byPhoto')}
        openRequest={openRequest}
        options={[
          { id: 'camera', label: translate('mediaEditor.camera'), icon: 'camera-outline' },
          { id: 'library', label: translate('mediaEditor.gallery'), icon: 'images-outline' },
        ]}
        onChange={(source) => void searchWith(String(source))}
      />
      <ImageSearchOverlay image={image} />
    </>
  );
}
