import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';

import { createOrder } from '@/data/in-order';
import { photosAfterCamera } from '@/data/media/camera-file';
import type { LocalImage } from '@/data/media/local-image';
import { sessionIdOf } from '@/data/session/recovery';

import type { ListingFormProps } from '../form/form-props';
import type { ListingPatch } from '../form/form-state';

const STORAGE_KEY = 'brivola:camera-form';

/** What the form began with. */
export type FormStart = Pick<ListingFormProps, 'listingId' | 'defaultValues' | 'initialPhotos'>;
type CameraForm = FormStart & { values: ListingPatch; photos: LocalImage[] };

const inOrder = createOrder();

/** Notes down the form that opens the camera, for as long as its owner stays logged in. */
export function rememberCameraForm(session: Session | null, form: CameraForm) {
  const note = { ...form, sessionId: sessionIdOf(session), openedAt: Date.now() };
  return inOrder(() => AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(note))).catch(
    () => undefined,
  );
}

export const forgetCameraForm = () =>
  inOrder(() => AsyncStorage.removeItem(STORAGE_KEY)).catch(() => undefined);

let reclaimed: CameraForm | undefined;

/** The form whose camera was open when the app ended. What it held, and the new photo, wait for it. */
export async function reclaimCameraForm(session: Session | null) {
  const note = await inOrder(() => AsyncStorage.getItem(STORAGE_KEY));
  if (note === null) return;
  await forgetCameraForm();
  const { sessionId, openedAt, ...form } = JSON.parse(note);
  if (!sessionId || sessionId !== sessionIdOf(session)) return;
  reclaimed = { ...form, photos: photosAfterCamera(form.photos, openedAt) };
  return reclaimed;
}

/** Hands it to its form, once. */
export function takeReclaimedForm(listingId?: string) {
  if (reclaimed?.listingId !== listingId) return;
  const form = reclaimed;
  reclaimed = undefined;
  return form;
}
