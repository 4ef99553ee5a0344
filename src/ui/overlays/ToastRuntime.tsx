import { useEffect, useEffectEvent } from 'react';
import { AccessibilityInfo } from 'react-native';

import { useBottomSafeInset, useTabBarInset } from '../device';
import { Space } from '../tokens';
import { Toast } from './Toast';
import type { ToastRequest } from './toasts';

type ToastRuntimeProps = { toast: ToastRequest; onVisible: () => void; onDismiss: () => void };

/** Places the toast above where the tab bar is or would be. */
export function ToastRuntime({ toast, onVisible, onDismiss }: ToastRuntimeProps) {
  const tabBarInset = useTabBarInset();
  const safeInset = useBottomSafeInset();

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
        left: Space.lg,
        right: Space.lg,
        bottom: Math.max(tabBarInset, safeInset) + Space.sm,
        zIndex: 100,
      }}
    />
  );
}
