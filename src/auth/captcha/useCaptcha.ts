import { useRef, useState } from 'react';

import type { TurnstileHandle } from './challenge';

export type Captcha = ReturnType<typeof useCaptcha>;

/** The captcha of one screen. A token serves one request. */
export function useCaptcha(action?: string) {
  const [token, setToken] = useState<string>();
  const widget = useRef<TurnstileHandle>(null);
  const reset = () => widget.current?.reset();
  return {
    token,
    pending: token === undefined,
    reset,
    /** Makes a request with the token and starts a new challenge, whatever came of it. */
    spend: <Answer>(request: (captchaToken?: string) => Promise<Answer>) =>
      request(token).finally(reset),
    widgetProps: {
      action,
      ref: widget,
      onToken: (next: string | null) => setToken(next ?? undefined),
    },
  };
}
