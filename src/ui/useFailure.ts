import { useState } from 'react';

import { useTranslate, type TextKey } from './i18n';
import { useTellFailure } from './useTellFailure';

type Circumstances = {
  /** What was asked for is there after all: perhaps only the answer was lost. */
  hasArrived?: boolean;
  /** The message has no place on the page, or its sheet is closed: a toast tells it. */
  isHidden?: boolean;
};

/** What became of a page's writes: the message of the one that failed last, and running the next. */
export function useFailure({ hasArrived = false, isHidden = false }: Circumstances = {}) {
  const { translate } = useTranslate();
  const tellFailure = useTellFailure(isHidden);
  const [failure, setFailure] = useState<{ text: TextKey; isDoubtful: boolean }>();
  if (failure?.isDoubtful && hasArrived) setFailure(undefined);

  /** Runs the write and answers whether it succeeded. */
  async function attempt(
    write: () => Promise<unknown>,
    describe: (error: unknown) => TextKey | Promise<TextKey> = () => 'profile.edit.saveError',
  ) {
    setFailure(undefined);
    try {
      await write();
      return true;
    } catch (error) {
      const text = await describe(error);
      // Refusals have a code.
      const isDoubtful = !(error as { code?: string }).code;
      tellFailure(translate(text), () => setFailure({ text, isDoubtful }));
      return false;
    }
  }

  return {
    message: failure && translate(failure.text),
    setFailure: (text?: TextKey) => setFailure(text && { text, isDoubtful: false }),
    attempt,
  };
}
