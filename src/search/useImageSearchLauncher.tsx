import { useRouter } from 'expo-router';
import { lazy, Suspense, useState } from 'react';

import { useUserId } from '@/data/session';

const ImageSearchRuntime = lazy(() => import('./ImageSearchRuntime'));

/** Search by photo for any field with a camera button; the caller draws `surface` in its screen. */
export function useImageSearchLauncher() {
  const router = useRouter();
  const userId = useUserId();
  const [openRequest, setOpenRequest] = useState(0);
  const [pending, setPending] = useState(false);

  function start() {
    if (userId) setOpenRequest((request) => request + 1);
    else router.push('/(auth)/welcome');
  }

  const surface = openRequest > 0 && (
    <Suspense>
      <ImageSearchRuntime openRequest={openRequest} onPendingChange={setPending} />
    </Suspense>
  );
  return { pending, start, surface };
}
