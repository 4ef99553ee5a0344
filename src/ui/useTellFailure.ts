import { useEffect, useRef } from 'react';

import { useAskIfShown } from './navigation';
import { showToast } from './overlays/toasts';

/**
 * Tells what went wrong in the page, or in a toast once the person has left it or closed the sheet
 * that would show the message.
 */
export function useTellFailure(isHidden = false) {
  const isShown = useAskIfShown();
  const hidden = useRef(isHidden);
  useEffect(() => {
    hidden.current = isHidden;
  }, [isHidden]);

  return (text: string, tellInPage: () => void) => {
    if (isShown() && !hidden.current) tellInPage();
    else showToast({ tone: 'error', title: text });
  };
}
