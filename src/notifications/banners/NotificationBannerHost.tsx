import { useEffect, useState } from 'react';

import { AboveScreens } from '@/ui/overlays/AboveScreens';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import { resetBanners, subscribeBanners, type BannerSnapshot } from './queue';

const loadRuntime = () => import('./NotificationBannerRuntime');

/** Shows the queued banners above every screen. */
export function NotificationBannerHost() {
  const [state, setState] = useState<BannerSnapshot>();
  useEffect(() => subscribeBanners(setState), []);

  const hasBanner = state !== undefined && (state.queue.length > 0 || state.overflow > 0);
  const runtime = useModuleOnDemand(hasBanner, loadRuntime, resetBanners, { isAskedFor: false });

  if (!hasBanner || !runtime) return null;
  return (
    <AboveScreens>
      <runtime.NotificationBannerRuntime state={state} />
    </AboveScreens>
  );
}
