import type { LocalImage } from '@/data/media/local-image';

export type AnalysisPhase = 'idle' | 'loading' | 'done' | 'error';

/** An outcome that came sooner would only flicker. */
const AI_RESULT_HOLD_MS = 450;

/** The photo that the AI looks at: the cover, unless it is stored already. */
export const localCover = ([cover]: readonly LocalImage[]) => (cover?.remoteId ? undefined : cover);

/** What the AI is doing about one question. Of its runs, only the latest has a say. */
export function createAnalysis<State extends object>(initial: State) {
  let state = initial;
  let generation = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const listeners = new Set<() => void>();

  function endRun() {
    generation += 1;
    clearTimeout(timer);
  }

  return {
    read: () => state,
    change(patch: Partial<State>) {
      state = { ...state, ...patch };
      listeners.forEach((listener) => listener());
    },
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    generation: () => generation,
    endRun,
    startRun() {
      endRun();
      const own = generation;
      const startedAt = Date.now();
      const isCurrent = () => own === generation;
      return {
        isCurrent,
        show(outcome: () => void, holdMs = AI_RESULT_HOLD_MS) {
          if (!isCurrent()) return;
          const waitMs = holdMs - (Date.now() - startedAt);
          if (waitMs > 0) timer = setTimeout(outcome, waitMs);
          else outcome();
        },
      };
    },
  };
}
