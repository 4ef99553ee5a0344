import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

import { useAuth } from '@/data/session';

import { reclaimCameraForm } from './camera-form';

/**
 * Opens the listing form again whose camera was open when Android ended the app. Where its owner is
 * signed in no more, it is only forgotten.
 */
export function useCameraReturn() {
  const router = useRouter();
  const { session, isLoading } = useAuth();

  const reopen = useEffectEvent(async () => {
    const form = await reclaimCameraForm(session);
    if (form) router.push(form.listingId ? `/listing/${form.listingId}/edit` : '/listing/new');
  });

  useEffect(() => {
    if (!isLoading) void reopen().catch(() => undefined);
  }, [isLoading]);
}
