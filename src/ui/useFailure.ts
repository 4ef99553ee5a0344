import { useState } from 'react';

import { useTranslate, type TextKey } from './i18n';
import { useWhileShown } from './navigation';
import { showToast } from './overlays/toasts';

/** What went wrong on a page: in the page while it is shown, as a toast once the person has left. */
export function useFailure() {
  const { translate } = useTranslate();
  const whileShown = useWhileShown();
  const [failure, setFailure] = useState<TextKey>();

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
      if (!whileShown(() => setFailure(text))) showToast({ tone: 'error', title: translate(text) });
      return false;
    }
  }

  return { message: failure && translate(failure), setFailure, attempt };
}
