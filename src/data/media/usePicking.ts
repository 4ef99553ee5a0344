import { useEffect, useRef, useState } from 'react';

import { useOneAtATime } from '@/ui/useOneAtATime';

/** Long enough for a few photos from the cloud over a slow line. */
const PATIENCE_MS = 60_000;

type Outcome = 'picked' | 'failed' | 'withdrawn';

export type Picking = Omit<ReturnType<typeof usePicking>, 'save'>;

/**
 * One pick of photos at a time, and the save of what they are added to. Phones close their gallery at once
 * and fetch from the cloud afterwards: a save that is asked for meanwhile runs when the photos are there,
 * and doesn't if they fail or never come.
 */
export function usePicking<Args extends unknown[], Saved>(save: (...args: Args) => Saved) {
  const [isPicking, setIsPicking] = useState(false);
  const [isAwaited, setIsAwaited] = useState(false);
  const oneAtATime = useOneAtATime();
  const latestSave = useRef(save);
  const giveUp = useRef(() => {});
  const endWait = useRef<(outcome: Outcome) => void>(undefined);

  useEffect(() => {
    latestSave.current = save;
    // Not before the photos are drawn: only then does the save see them.
    if (!isPicking) endWait.current?.('picked');
  });

  return {
    isPicking,
    /** A save waits for the photos. It hasn't begun: whoever leaves now would lose it. */
    isAwaited,
    withdraw: () => endWait.current?.('withdrawn'),
    pick: <Picked>(
      source: () => Promise<Picked>,
      take: (picked: Picked) => void,
      /** Without a failure, what was told before no longer holds. */
      tell: (failure?: unknown) => void,
    ) =>
      oneAtATime(async () => {
        tell();
        setIsPicking(true);
        const silence = new Promise<never>((_, reject) => {
          giveUp.current = () => reject(new Error('picker_unanswered'));
        });
        const arrival = source().then((picked) => {
          // They may come after all, when they were already said to be lost.
          tell();
          take(picked);
        });
        await Promise.race([arrival, silence]).catch((failure: unknown) => {
          tell(failure);
          endWait.current?.('failed');
        });
        setIsPicking(false);
      }),
    async save(...args: Args) {
      if (isPicking) {
        if (endWait.current) return 'withdrawn';
        const timer = setTimeout(() => giveUp.current(), PATIENCE_MS);
        setIsAwaited(true);
        const outcome = await new Promise<Outcome>((resolve) => {
          endWait.current = resolve;
        });
        clearTimeout(timer);
        endWait.current = undefined;
        setIsAwaited(false);
        if (outcome !== 'picked') return outcome;
      }
      return latestSave.current(...args);
    },
  };
}
