import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';

import type { LocalImage } from '@/data/media/local-image';
import { useAuth } from '@/data/session';

import { withChangesElsewhere } from '../photos/added-elsewhere';
import {
  forgetCameraForm,
  rememberCameraForm,
  takeReclaimedForm,
  type FormStart,
} from '../photos/camera-form';
import { useWhenGone } from '../useWhenGone';
import { useListingForm } from './form-context';
import type { ListingFormProps } from './form-props';

/**
 * Android may end the app while its camera is open. The form is noted down before, and the next start opens
 * it again as it stood, with the photo.
 */
export function useFormKeptForCamera(
  host: FormStart & Pick<ListingFormProps, 'onSaveDraft'>,
  photos: LocalImage[],
  changePhotos: (photos: LocalImage[]) => void,
) {
  const { listingId, defaultValues, initialPhotos = [] } = host;
  const { session } = useAuth();
  const form = useListingForm();
  // A new listing that takes no drafts has turned out to be live, and would be posted twice.
  const isPosted = !listingId && !host.onSaveDraft;

  const restore = useEffectEvent(() => {
    const kept = takeReclaimedForm(session, listingId);
    if (!kept) return;
    // Another device may have changed the listing. A new one stays as it stood.
    form.restore(kept.values, listingId ? kept.defaultValues : undefined);
    if (defaultValues) form.adoptDefaults(defaultValues);
    const stored = { before: kept.initialPhotos ?? [], now: initialPhotos, ownUploads: new Map() };
    changePhotos(withChangesElsewhere(kept.photos, stored));
  });
  useEffect(() => restore(), []);
  // A picker that never answers must not bring back a form that was left. Behind an open camera Android
  // may also take down the screens alone, and that form comes back.
  useWhenGone(() => {
    if (AppState.currentState === 'active') void forgetCameraForm();
  });

  return async function aroundCamera<Photo>(takePhoto: () => Promise<Photo>) {
    if (process.env.EXPO_OS !== 'android' || isPosted) return takePhoto();
    const start = { listingId, defaultValues, initialPhotos };
    await rememberCameraForm(session, { ...start, values: form.values(), photos });
    return takePhoto().finally(() => void forgetCameraForm());
  };
}
