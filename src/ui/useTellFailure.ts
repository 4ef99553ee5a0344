import { useEffect, useRef } from 'react';

import { useWhileShown } from './navigation';
import { showToast } from './overlays/toasts';

/**
 * Tells what went wrong in the page, or in a toast once the person has left it or closed the sheet
 * that would show the message.
 */
export function useTellFailure(isHidden = false) {
  const whileShown = useWhileShown();
  const hidden = useRef(isHidden);
  useEffect(() => {
    hidden.current = isHidden;
  }, [isHidden]);

  return (text: string, tellInPage: () => void) => {
    const isTold = !hidden.current && whileShown(tellInPage);
    if (!isTold) showToast({ tone: 'error', title: text });
  };
}
