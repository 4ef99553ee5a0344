import { useState } from 'react';

import { matchErrorCode } from '@/data/backend/error-codes';
import { releaseImageUri } from '@/data/media/image-uri';
import type { LocalImage } from '@/data/media/local-image';
import { pickAvatarImage, takeAvatarPhoto } from '@/data/media/pick';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { useUpdateAvatar } from '../photos';

const SOURCES = { library: pickAvatarImage, camera: takeAvatarPhoto };

export type PhotoSource = keyof typeof SOURCES;

/** The way from a photo on the device to the avatar. Nothing interrupts or repeats a running upload. */
export function useAvatarChange() {
  const update = useUpdateAvatar();
  const { message, setFailure, attempt } = useFailure();
  const [picked, setPicked] = useState<LocalImage>();
  const [isUploading, setIsUploading] = useState(false);
  const oneAtATime = useOneAtATime();

  function closeEditor() {
    if (picked) releaseImageUri(picked.uri);
    setPicked(undefined);
  }

  async function pick(source: PhotoSource) {
    setFailure(undefined);
    const image = await SOURCES[source]().catch((error: unknown) =>
      setFailure(
        matchErrorCode(error, {
          camera_permission_denied: 'profile.avatar.cameraPermissionError',
        }) ?? 'profile.avatar.sourceError',
      ),
    );
    // A slow pick doesn't take the place of a later one.
    if (image) setPicked((present) => present ?? image);
  }

  const upload = (cropped: LocalImage) =>
    oneAtATime(async () => {
      setIsUploading(true);
      await attempt(
        () => update.mutateAsync(cropped),
        () => 'profile.photoUploadError',
      );
      setIsUploading(false);
      releaseImageUri(cropped.uri);
      closeEditor();
    });

  function cancel() {
    if (isUploading) return;
    setFailure(undefined);
    closeEditor();
  }

  function fail() {
    setFailure('profile.photoUploadError');
    closeEditor();
  }

  const clearFailure = () => setFailure(undefined);
  return { picked, isUploading, failure: message, clearFailure, pick, upload, cancel, fail };
}
