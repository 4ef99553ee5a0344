import { useEffect, useRef, useState } from 'react';

import { useTranslate, type TextKey } from './i18n';
import { useWhileShown } from './navigation';
import { showToast } from './overlays/toasts';

type Circumstances = {
  /** What was asked for is there after all: perhaps only the answer was lost. */
  hasArrived?: boolean;
  /** The sheet that would show the message is closed. */
  isHidden?: boolean;
};

/** What went wrong on a page: in the page while it is shown, as a toast once the person has left. */
export function useFailure({ hasArrived = false, isHidden = false }: Circumstances = {}) {
  const { translate } = useTranslate();
  const whileShown = useWhileShown();
  const [failure, setFailure] = useState<{ text: TextKey; isDoubtful: boolean }>();
  if (failure?.isDoubtful && hasArrived) setFailure(undefined);

  const hidden = useRef(isHidden);
  useEffect(() => {
    hidden.current = isHidden;
  }, [isHidden]);

  /** Runs the write and answers whether it succeeded. */
  async function attempt(
    write: () => Promise<unknown>,
    describe: (error: unknown) => TextKey = () => 'profile.edit.saveError',
  ) {
    setFailure(undefined);
    try {
      await write();
      return true;
    } catch (error) {
      const text = describe(error);
      // Refusals have a code.
      const isDoubtful = !(error as { code?: string }).code;
      const isTold = !hidden.current && whileShown(() => setFailure({ text, isDoubtful }));
      if (!isTold) showToast({ tone: 'error', title: translate(text) });
      return false;
    }
  }

  return {
    message: failure && translate(failure.text),
    setFailure: (text?: TextKey) => setFailure(text && { text, isDoubtful: false }),
    attempt,
  };
}
