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

let reclaimed: (CameraForm & { sessionId: string }) | undefined;

/** The form whose camera was open when the app ended. What it held, and the new photo, wait for it. */
export async function reclaimCameraForm(session: Session | null) {
  const note = await inOrder(() => AsyncStorage.getItem(STORAGE_KEY));
  if (note === null) return;
  await forgetCameraForm();
  const { openedAt, ...form } = JSON.parse(note);
  if (!form.sessionId || form.sessionId !== sessionIdOf(session)) return;
  reclaimed = { ...form, photos: photosAfterCamera(form.photos, openedAt) };
  return reclaimed;
}

/** Hands it to its form, once, and to nobody who has logged in since. */
export function takeReclaimedForm(session: Session | null, listingId?: string) {
  const form = reclaimed;
  if (form?.listingId !== listingId || form?.sessionId !== sessionIdOf(session)) return;
  reclaimed = undefined;
  return form;
}
