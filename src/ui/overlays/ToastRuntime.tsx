import { useEffect, useEffectEvent, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useBottomSafeInset, useTabBarInset } from '../device';
import { Motion, Space } from '../tokens';
import { Toast } from './Toast';
import type { ToastRequest } from './toasts';
import { useIsWindowUp } from './windows-up';

const MAX_WIDTH = 480;

/** Whether the toast has been seen above a window. Many a one comes just as its window goes. */
function useWasSeenAbove(isWindowUp: boolean) {
  const [wasSeen, setWasSeen] = useState(false);
  useEffect(() => {
    if (!isWindowUp) return;
    const timer = setTimeout(() => setWasSeen(true), Motion.base);
    return () => clearTimeout(timer);
  }, [isWindowUp]);
  return wasSeen;
}

type ToastRuntimeProps = { toast: ToastRequest; onVisible: () => void; onDismiss: () => void };

/** Places the toast above where the tab bar is or would be, and away from the buttons of a window. */
export function ToastRuntime({ toast, onVisible, onDismiss }: ToastRuntimeProps) {
  const tabBarInset = useTabBarInset();
  const safeInset = useBottomSafeInset();
  const { top } = useSafeAreaInsets();
  const isWindowUp = useIsWindowUp();
  const wasSeenAbove = useWasSeenAbove(isWindowUp);
  const margin = Math.max(Space.lg, (useWindowDimensions().width - MAX_WIDTH) / 2);

  const reportVisible = useEffectEvent(() => onVisible());
  useEffect(() => reportVisible(), [toast]);

  const hasComeDown = wasSeenAbove && !isWindowUp;
  return (
    <Toast
      // One that was read above a window fades out there and comes in below, in place of a leap.
      key={hasComeDown ? 'below' : 'as it came'}
      isKnown={hasComeDown}
      {...toast}
      onPress={onDismiss}
      testID="toast-runtime"
      style={{
        position: 'absolute',
        left: margin,
        right: margin,
        ...(isWindowUp
          ? { top: top + Space.sm }
          : { bottom: Math.max(tabBarInset, safeInset) + Space.sm }),
        zIndex: 100,
      }}
    />
  );
}
