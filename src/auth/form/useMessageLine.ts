import { useState } from 'react';

import { signOutIfEnded } from '@/data/session/useEndedSession';
import { useTellFailure } from '@/ui/useTellFailure';

/** The one message line of a form, for good news and failures. */
export function useMessageLine() {
  const tellFailure = useTellFailure();
  const [message, setMessage] = useState<string | null>(null);

  function fail(text: string) {
    tellFailure(text, () => setMessage(text));
    // Perhaps the session was ended on another device: then the page asks to log in.
    void signOutIfEnded().catch(() => undefined);
  }
  return { message, setMessage, fail };
}
