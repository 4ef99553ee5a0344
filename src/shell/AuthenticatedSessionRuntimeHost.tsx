import { usePathname } from 'expo-router';
import { lazy, Suspense, useEffect } from 'react';

import { useUserId } from '@/data/session';
import { resetBanners } from '@/notifications/banners';
import { setActiveScreen } from '@/notifications/screen-context';

const AuthenticatedSessionRuntime = lazy(() => import('./AuthenticatedSessionRuntime'));

export function AuthenticatedSessionRuntimeHost() {
  const pathname = usePathname();
  const userId = useUserId();

  useEffect(() => setActiveScreen(userId ? pathname : null), [pathname, userId]);
  useEffect(() => () => setActiveScreen(null), []);
  useEffect(() => resetBanners(), [userId]);

  return userId ? (
    <Suspense>
      <AuthenticatedSessionRuntime />
    </Suspense>
  ) : null;
}
