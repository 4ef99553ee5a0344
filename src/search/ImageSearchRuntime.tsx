import { useRouter } from 'expo-router';
import { useEffect, useRef, useState } from 'react';

import { useCreateImageSearch } from '@/data/listings/ai';
import type { LocalImage } from '@/data/media/local-image';
import { prepareListingPhotoForAnalysis } from '@/data/media/upload';
import { SelectField } from '@/ui/fields/SelectField';
import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';

import { imageSearchErrorTitle, pickSearchPhoto } from './image-search';
import { ImageSearchOverlay } from './ImageSearchOverlay';

/** The overlay stays over the results screen while that one opens. */
const HIDE_DELAY_MS = 400;

type ImageSearchRuntimeProps = {
  openRequest: number;
  onPendingChange: (pending: boolean) => void;
};

export function ImageSearchRuntime({ openRequest, onPendingChange }: ImageSearchRuntimeProps) {
  const { translate } = useTranslate();
  const router = useRouter();
  const { mutateAsync: createImageSearch } = useCreateImageSearch();
  const [image, setImage] = useState<LocalImage | null>(null);
  const hideTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isMounted = useRef(true);

  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      clearTimeout(hideTimer.current);
    };
  }, []);

  async function searchWith(source: string) {
    const picked = await pickSearchPhoto(source);
    if (!picked) return;
    clearTimeout(hideTimer.current);
    onPendingChange(true);
    setImage(picked);
    const imageSearchId = await createImageSearch(await prepareListingPhotoForAnalysis(picked));
    // Whoever has left the screen meanwhile no longer waits for results.
    if (!isMounted.current) return;
    router.push({ pathname: '/search/results', params: { imageSearchId, photoUri: picked.uri } });
    hideTimer.current = setTimeout(() => setImage(null), HIDE_DELAY_MS);
  }

  function fail(error: unknown) {
    setImage(null);
    showToast({ tone: 'error', title: imageSearchErrorTitle(error, translate) });
  }

  const run = (source: string) =>
    searchWith(source)
      .catch(fail)
      .finally(() => onPendingChange(false));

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
        onChange={(source) => void run(String(source))}
      />
      <ImageSearchOverlay image={image} />
    </>
  );
}
