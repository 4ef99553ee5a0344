import { useEffect, useRef, useState } from 'react';

import { AboveScreens } from './AboveScreens';
import { subscribeToasts, type ToastRequest } from './toasts';
import { useModuleOnDemand } from './useModuleOnDemand';

const DISPLAY_MS = 5000;

const loadRuntime = () => import('./ToastRuntime');

/** Shows the latest toast. The root layout mounts it once, in a container that spans the window. */
export function ToastHost() {
  const [toast, setToast] = useState<ToastRequest | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    // A copy, so that the same request shown again counts as a new toast.
    const unsubscribe = subscribeToasts((request) => {
      clearTimeout(timer.current);
      setToast({ ...request });
    });
    return () => {
      unsubscribe();
      clearTimeout(timer.current);
    };
  }, []);

  function dismiss() {
    clearTimeout(timer.current);
    setToast(null);
  }

  function startTimer() {
    clearTimeout(timer.current);
    timer.current = setTimeout(dismiss, DISPLAY_MS);
  }

  const runtime = useModuleOnDemand(toast, loadRuntime, dismiss);

  if (!toast || !runtime) return null;
  return (
    <AboveScreens>
      <runtime.ToastRuntime toast={toast} onVisible={startTimer} onDismiss={dismiss} />
    </AboveScreens>
  );
}
