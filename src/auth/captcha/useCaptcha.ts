import { useRef, useState } from 'react';

import type { TurnstileHandle } from './challenge';

export type Captcha = ReturnType<typeof useCaptcha>;

// Long enough for a slow line, or to answer what the challenge asks.
const LONGEST_CHALLENGE_MS = 10_000;

/** The captcha of one screen. A token serves one request. */
export function useCaptcha(action?: string) {
  const [token, setToken] = useState<string>();
  const widget = useRef<TurnstileHandle>(null);
  const endChallenge = useRef<(next: string | null) => void>(undefined);
  const reset = () => widget.current?.reset();
  return {
    token,
    pending: token === undefined,
    reset,
    /** Makes a request with the token and starts a new challenge, whatever came of it. */
    spend: <Answer>(request: (captchaToken?: string) => Promise<Answer>) =>
      request(token).finally(reset),
    /** The same right after another request, with the next token. Without one in time it answers null. */
    async spendNext<Answer>(request: (captchaToken: string) => Promise<Answer>) {
      const next = await new Promise<string | null>((resolve) => {
        endChallenge.current = resolve;
        setTimeout(resolve, LONGEST_CHALLENGE_MS, null);
      });
      return next === null ? null : request(next).finally(reset);
    },
    widgetProps: {
      action,
      ref: widget,
      onToken(next: string | null) {
        setToken(next ?? undefined);
        endChallenge.current?.(next);
      },
    },
  };
}
