import { useRouter } from 'expo-router';
import { useState } from 'react';

import { useUserId } from '@/data/session';
import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

const loadRuntime = () => import('./ImageSearchRuntime');

/** Search by photo for any field with a camera button; the caller draws `surface` in its screen. */
export function useImageSearchLauncher() {
  const router = useRouter();
  const { translate } = useTranslate();
  const userId = useUserId();
  const [openRequest, setOpenRequest] = useState(0);
  const [pending, setPending] = useState(false);
  const runtime = useModuleOnDemand(openRequest, loadRuntime, () =>
    showToast({ tone: 'error', title: translate('search.photoFailed') }),
  );

  function start() {
    if (userId) setOpenRequest((request) => request + 1);
    else router.push('/(auth)/welcome');
  }

  const surface = runtime && (
    <runtime.ImageSearchRuntime openRequest={openRequest} onPendingChange={setPending} />
  );
  return { pending, start, surface };
}
