import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

import { useAuth } from '@/data/session';

import { reclaimCameraForm } from './camera-form';

/** Opens the listing form again whose camera was open when Android ended the app. */
export function useCameraReturn() {
  const router = useRouter();
  const { session } = useAuth();

  const reopen = useEffectEvent(async () => {
    const form = await reclaimCameraForm(session);
    if (form) router.push(form.listingId ? `/listing/${form.listingId}/edit` : '/listing/new');
  });

  useEffect(() => {
    if (process.env.EXPO_OS === 'android') void reopen().catch(() => undefined);
  }, []);
}
