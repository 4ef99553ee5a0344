import { useState } from 'react';

import { useWhileShown } from '@/ui/navigation';
import { showToast } from '@/ui/overlays/toasts';

/** The one message line of a form. What fails only after the person has left comes as a toast. */
export function useMessageLine() {
  const whileShown = useWhileShown();
  const [message, setMessage] = useState<string | null>(null);

  function fail(text: string) {
    if (!whileShown(() => setMessage(text))) showToast({ tone: 'error', title: text });
  }

  return { message, setMessage, fail };
}
