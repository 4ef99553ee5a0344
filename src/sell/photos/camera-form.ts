import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';

import { createOrder } from '@/data/in-order';
import type { LocalImage } from '@/data/media/local-image';
import { reclaimPhotos } from '@/data/media/pick';
import { sessionIdOf } from '@/data/session/recovery';

const STORAGE_KEY = 'brivola:camera-form';

/** The listing that a form is about; null for a new one. */
type FormOf = { listingId: string | null };

const inOrder = createOrder();

/** Notes which form has the camera open, for as long as its owner stays logged in. */
export const rememberCameraForm = (session: Session | null, form: FormOf) =>
  inOrder(() =>
    AsyncStorage.setItem(STORAGE_KEY, JSON.stringify({ ...form, sessionId: sessionIdOf(session) })),
  ).catch(() => undefined);

export const forgetCameraForm = () =>
  inOrder(() => AsyncStorage.removeItem(STORAGE_KEY)).catch(() => undefined);

let reclaimed: (FormOf & { photos: LocalImage[] }) | undefined;

/** The form whose camera was open when the app ended. Its photo then waits for it. */
export async function reclaimCameraForm(session: Session | null): Promise<FormOf | undefined> {
  const note = await inOrder(() => AsyncStorage.getItem(STORAGE_KEY));
  const photos = await reclaimPhotos();
  if (note === null) return;
  await forgetCameraForm();
  const { sessionId, listingId } = JSON.parse(note);
  if (!sessionId || sessionId !== sessionIdOf(session)) return;
  reclaimed = { listingId, photos };
  return { listingId };
}

/** Hands the photo to its form, once. */
export function takeReclaimedPhotos(listingId: string | null): LocalImage[] {
  if (reclaimed?.listingId !== listingId) return [];
  const { photos } = reclaimed;
  reclaimed = undefined;
  return photos;
}
