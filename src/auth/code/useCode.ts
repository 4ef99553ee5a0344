import { useRef, useState } from 'react';

import { hasSenderLeft } from '@/data/backend/late-answers';
import { useAskIfShown } from '@/ui/navigation';

import { CODE_LENGTH } from './CodeField';

type Checked = { error: { message: string } | null };

/** What is typed in a code field, and its check. */
export function useCode() {
  const isShown = useAskIfShown();
  const [code, setCode] = useState('');
  const [isChecking, setIsChecking] = useState(false);
  const isRunning = useRef(false);
  const typed = useRef('');
  const lastChecked = useRef('');

  function change(next: string) {
    typed.current = next;
    setCode(next);
  }

  async function checkLatest<Answer extends Checked>(request: (code: string) => Promise<Answer>) {
    while (typed.current.length === CODE_LENGTH) {
      const checked = typed.current;
      lastChecked.current = checked;
      const answer = await request(checked);
      const isCorrected = typed.current !== checked && isShown();
      if (!answer.error || !isCorrected || hasSenderLeft(answer.error)) return answer;
      lastChecked.current = '';
    }
    return undefined;
  }

  return {
    code,
    setCode: change,
    isChecking,
    /** Whether it is complete and hasn't been checked last. */
    isNew: () => typed.current.length === CODE_LENGTH && typed.current !== lastChecked.current,
    /** For a new code that is on its way, unless that has been typed already. */
    makeRoom: () => typed.current === lastChecked.current && change(''),
    /**
     * Answers what came of a complete code. One that was corrected meanwhile is never called wrong for the
     * one before: it is checked at once, or nothing is said while it is incomplete.
     */
    async check<Answer extends Checked>(request: (code: string) => Promise<Answer>) {
      if (isRunning.current) return undefined;
      isRunning.current = true;
      setIsChecking(true);
      return checkLatest(request).finally(() => {
        isRunning.current = false;
        setIsChecking(false);
      });
    },
  };
}
