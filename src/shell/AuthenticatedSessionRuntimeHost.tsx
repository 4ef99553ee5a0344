import { usePathname, useUnstableGlobalHref } from 'expo-router';
import { useEffect } from 'react';

import { useUserId } from '@/data/session';
import { dismissBannersOf, resetBanners } from '@/notifications/banners/queue';
import { setActiveScreen } from '@/notifications/screen-context';
import { useCameraReturn } from '@/sell/photos/useCameraReturn';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

const loadRuntime = () => import('./AuthenticatedSessionRuntime');

export function AuthenticatedSessionRuntimeHost() {
  const pathname = usePathname();
  const address = useUnstableGlobalHref();
  const userId = useUserId();
  const activeScreen = userId ? pathname : null;

  useEffect(() => setActiveScreen(activeScreen), [activeScreen]);
  useEffect(() => () => setActiveScreen(null), []);
  useEffect(() => dismissBannersOf(address), [address]);
  useEffect(() => resetBanners(), [userId]);
  useCameraReturn();

  // The app works without it; a browser that could not fetch it tries again on the next screen.
  const runtime = useModuleOnDemand(activeScreen, loadRuntime, undefined, { isAskedFor: false });

  return userId && runtime ? <runtime.AuthenticatedSessionRuntime /> : null;
}
