import { useEffect, useEffectEvent } from 'react';
import { AccessibilityInfo, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useBottomSafeInset, useTabBarInset } from '../device';
import { Space } from '../tokens';
import { Toast } from './Toast';
import type { ToastRequest } from './toasts';
import { useIsWindowUp } from './windows-up';

const MAX_WIDTH = 480;

type ToastRuntimeProps = { toast: ToastRequest; onVisible: () => void; onDismiss: () => void };

/** Places the toast above where the tab bar is or would be, and away from the buttons of a window. */
export function ToastRuntime({ toast, onVisible, onDismiss }: ToastRuntimeProps) {
  const tabBarInset = useTabBarInset();
  const safeInset = useBottomSafeInset();
  const { top } = useSafeAreaInsets();
  const isWindowUp = useIsWindowUp();
  const margin = Math.max(Space.lg, (useWindowDimensions().width - MAX_WIDTH) / 2);

  const reportVisible = useEffectEvent(() => onVisible());
  useEffect(() => {
    reportVisible();
    // Phones read out nothing that merely appears.
    AccessibilityInfo.announceForAccessibility([toast.title, toast.body].join('\n').trim());
  }, [toast]);

  return (
    <Toast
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
