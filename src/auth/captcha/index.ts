import { useRef, useState } from 'react';

import type { TurnstileHandle } from './challenge';

/**
 * The captcha of one screen. A token serves one request: call `reset` after each, while the
 * widget still shows.
 */
export function useCaptcha(action?: string) {
  const [token, setToken] = useState<string | null>(null);
  const widget = useRef<TurnstileHandle>(null);
  return {
    token: token ?? undefined,
    pending: token === null,
    reset: () => widget.current?.reset(),
    widgetProps: { action, ref: widget, onToken: setToken },
  };
}
