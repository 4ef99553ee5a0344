import { useRef } from 'react';

import { useAuth } from '@/data/session';

import { forgetCameraForm, rememberCameraForm } from '../photos/camera-form';

/** How long the camera waits for the draft, which is saved on while it is open. */
const PATIENCE_MS = 3000;

/**
 * Android may end the app while its camera is open. Before that the form is saved, through `keep`, which
 * answers the draft's id, and noted down, so that the next start can open it again.
 */
export function useFormKeptForCamera(
  listingId: string | undefined,
  keep: () => Promise<string> | undefined,
) {
  const { session } = useAuth();
  const keptId = useRef(listingId);
  const keeping = useRef<Promise<unknown>>(undefined);

  async function aroundCamera<Photo>(takePhoto: () => Promise<Photo>) {
    if (process.env.EXPO_OS !== 'android') return takePhoto();
    let isOpen = true;
    const note = () => rememberCameraForm(session, { listingId: keptId.current ?? null });
    await note();
    keeping.current = Promise.resolve(keeping.current)
      .then(keep)
      .then((id) => {
        keptId.current = id ?? keptId.current;
        return isOpen ? note() : undefined;
      })
      // The person didn't ask for it, and still has the form.
      .catch(() => undefined);
    const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE_MS));
    await Promise.race([keeping.current, patience]);
    return takePhoto().finally(() => {
      isOpen = false;
      void forgetCameraForm();
    });
  }

  return {
    aroundCamera,
    /** What is saved next must not be overtaken by the draft. */
    whenKept: () => keeping.current,
  };
}
