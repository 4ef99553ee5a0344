import { useEffect, useRef, useState } from 'react';

import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';
import { pickImages, takeChatPhoto } from '@/data/media/pick';
import type { TextKey } from '@/ui/i18n';

const failureKey = (error: unknown): TextKey =>
  error instanceof Error && error.message === 'camera_permission_denied'
    ? 'mediaEditor.cameraPermission'
    : 'mediaEditor.sourceFailed';

/** Adds photos from the gallery or the camera, one pick at a time. */
export function usePhotoPicks(
  photos: LocalImage[],
  onChange: (photos: LocalImage[]) => void,
  setMessage: (message?: TextKey) => void,
) {
  const [isPicking, setIsPicking] = useState(false);
  const isRunning = useRef(false);
  // The list may change while the gallery is open, and the form may go.
  const latest = useRef<{ photos: LocalImage[]; onChange: typeof onChange }>(null);
  useEffect(() => {
    latest.current = { photos, onChange };
    return () => {
      latest.current = null;
    };
  });

  function append(picked: LocalImage[]) {
    if (!latest.current) return;
    const now = latest.current.photos;
    // A photo is known by its address, and some galleries give the same one again.
    const added = picked.filter(({ uri }) => !now.some((photo) => photo.uri === uri));
    if (added.length > 0) latest.current.onChange([...now, ...added].slice(0, MAX_LISTING_PHOTOS));
  }

  async function pick(source: () => Promise<LocalImage[]>) {
    if (isRunning.current || photos.length >= MAX_LISTING_PHOTOS) return;
    isRunning.current = true;
    setIsPicking(true);
    setMessage(undefined);
    await source().then(append, (error: unknown) => setMessage(failureKey(error)));
    isRunning.current = false;
    setIsPicking(false);
  }

  return {
    isPicking,
    openGallery: () => pick(() => pickImages(MAX_LISTING_PHOTOS - photos.length)),
    openCamera: () => pick(() => takeChatPhoto().then((photo) => (photo ? [photo] : []))),
  };
}
