import { useState, type Ref } from 'react';

export type TurnstileHandle = { reset: () => void };

export type TurnstileWidgetProps = {
  ref?: Ref<TurnstileHandle>;
  /** Names the guarded request to the captcha service. */
  action?: string;
  onToken: (token: string | null) => void;
};

export type ChallengeMessage =
  { type: 'token'; token?: string } | { type: 'expired' } | { type: 'error'; code?: string };

/** What the captcha's page reported, and how often it was loaded anew. */
export function useChallenge(onToken: TurnstileWidgetProps['onToken']) {
  const [errorCode, setErrorCode] = useState<string | null>(null);
  const [hasAnswered, setHasAnswered] = useState(false);
  const [attempt, setAttempt] = useState(0);

  function receive(message: ChallengeMessage) {
    switch (message.type) {
      case 'token':
        if (!message.token) return;
        setHasAnswered(true);
        setErrorCode(null);
        return onToken(message.token);
      case 'expired':
        return onToken(null);
      case 'error':
        setHasAnswered(true);
        setErrorCode(message.code || 'challenge-error');
        return onToken(null);
    }
  }

  function clear() {
    setErrorCode(null);
    onToken(null);
  }

  function retry() {
    clear();
    setHasAnswered(false);
    setAttempt((count) => count + 1);
  }

  return { errorCode, hasAnswered, attempt, receive, clear, retry };
}
