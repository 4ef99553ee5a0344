import { useState } from 'react';

import { useTellFailure } from '@/ui/useTellFailure';

/** The one message line of a form, for good news and failures. */
export function useMessageLine() {
  const tellFailure = useTellFailure();
  const [message, setMessage] = useState<string | null>(null);
  const fail = (text: string) => tellFailure(text, () => setMessage(text));
  return { message, setMessage, fail };
}
