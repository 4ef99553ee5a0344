import { AccessibilityInfo } from 'react-native';

type ToastTone = 'info' | 'success' | 'error';

export type ToastRequest = { title: string; body?: string; tone?: ToastTone };

type ToastListener = (toast: ToastRequest) => void;

const listeners = new Set<ToastListener>();

/** Shows a short message for five seconds, in place of the one that is up. */
export function showToast(request: ToastRequest) {
  for (const listener of listeners) listener(request);
  // Phones read out nothing that merely appears. Here, since on Android each window shows it too.
  AccessibilityInfo.announceForAccessibility([request.title, request.body].join('\n').trim());
}

export function subscribeToasts(listener: ToastListener) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
