type ToastTone = 'info' | 'success' | 'error';

export type ToastRequest = { title: string; body?: string; tone?: ToastTone };

type ToastListener = (toast: ToastRequest) => void;

const listeners = new Set<ToastListener>();

/** Shows a short message for five seconds, in place of the one that is up. */
export function showToast(request: ToastRequest) {
  for (const listener of listeners) listener(request);
}

export function subscribeToasts(listener: ToastListener) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
