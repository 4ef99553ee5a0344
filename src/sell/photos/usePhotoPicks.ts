import { useEffect, useRef } from 'react';

import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';
import { pickImages, takeChatPhoto } from '@/data/media/pick';
import type { Picking } from '@/data/media/usePicking';
import { sourceErrorKey } from '@/media-editor/source-error';
import type { TextKey } from '@/ui/i18n';

/** What its form does before the camera opens and after it has closed. */
export type AroundCamera = <Photo>(takePhoto: () => Promise<Photo>) => Promise<Photo>;

type PhotoPicks = {
  picking: Picking;
  photos: LocalImage[];
  onChange: (photos: LocalImage[]) => void;
  setMessage: (message?: TextKey) => void;
  aroundCamera: AroundCamera;
};

/** Adds photos from the gallery or the camera. */
export function usePhotoPicks({ picking, photos, onChange, setMessage, aroundCamera }: PhotoPicks) {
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

  function pick(source: () => Promise<LocalImage[]>) {
    if (photos.length >= MAX_LISTING_PHOTOS) return;
    picking.pick(source, append, (failure) =>
      setMessage(failure ? sourceErrorKey(failure) : undefined),
    );
  }

  return {
    // Android may end the app for its gallery too.
    openGallery: () =>
      pick(() => aroundCamera(() => pickImages(MAX_LISTING_PHOTOS - photos.length))),
    openCamera: () =>
      pick(async () => {
        const photo = await aroundCamera(takeChatPhoto);
        return photo ? [photo] : [];
      }),
  };
}
