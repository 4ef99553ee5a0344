import { useEffect, useRef, useState } from 'react';

import { AboveScreens } from './AboveScreens';
import { ToastRuntime } from './ToastRuntime';
import { subscribeToasts, type ToastRequest } from './toasts';

const DISPLAY_MS = 5000;

/** Shows the latest toast. It stands in a container that spans the window. */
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

  if (!toast) return null;
  return (
    <AboveScreens>
      <ToastRuntime toast={toast} onVisible={startTimer} onDismiss={dismiss} />
    </AboveScreens>
  );
}
