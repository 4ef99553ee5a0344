import type { DescribeRequest, DescriptionProgress, DescriptionResult } from '@/data/listings/ai';
import type { LocalImage } from '@/data/media/local-image';
import type { AnalysisPayload } from '@/data/media/upload';

import { createAnalysis, type AnalysisPhase } from './analysis';

type Proposal = Extract<DescriptionResult, { filled: true }>;

export type DraftState = {
  phase: AnalysisPhase;
  proposal?: Proposal;
  /** What has been written so far. */
  partial?: DescriptionProgress;
  dismissed: boolean;
};

export type DraftServices = {
  prepare: (photo: LocalImage) => Promise<AnalysisPayload>;
  describe: (request: DescribeRequest) => Promise<DescriptionResult>;
};

const NO_TEXT = { proposal: undefined, partial: undefined };

/** Title, description and brand from the cover photo. It proposes, and writes nothing itself. */
export function createDraftAnalysis({ prepare, describe }: DraftServices) {
  const analysis = createAnalysis<DraftState>({ phase: 'idle', dismissed: false });
  /** By cover; a cover that gave nothing isn't asked about again either. */
  const results = new Map<string, Proposal | undefined>();
  let stream: AbortController | undefined;

  const finish = (proposal?: Proposal) =>
    analysis.change({ ...NO_TEXT, proposal, phase: proposal ? 'done' : 'error' });

  function stop() {
    analysis.endRun();
    stream?.abort();
    stream = undefined;
  }

  function close(dismissed: boolean) {
    stop();
    analysis.change({ ...NO_TEXT, phase: 'idle', dismissed });
  }

  async function start(cover: LocalImage) {
    if (results.has(cover.uri)) return finish(results.get(cover.uri));
    const run = analysis.startRun();
    stream = new AbortController();
    const { signal } = stream;
    let hasShownText = false;
    analysis.change({ ...NO_TEXT, phase: 'loading' });

    function onProgress(partial: DescriptionProgress) {
      if (!run.isCurrent()) return;
      hasShownText = true;
      analysis.change({ partial });
    }

    try {
      const payload = await prepare(cover);
      if (!run.isCurrent()) return;
      const result = await describe({ payload, signal, onProgress });
      const proposal = result.filled ? result : undefined;
      results.set(cover.uri, proposal);
      run.show(() => finish(proposal), hasShownText ? 0 : undefined);
    } catch {
      run.show(() => finish());
    }
  }

  return {
    read: analysis.read,
    subscribe: analysis.subscribe,
    generation: analysis.generation,
    stop,
    dismiss: () => close(true),
    closeUsed: () => analysis.change({ ...NO_TEXT, phase: 'idle' }),
    lookAt(cover: LocalImage | undefined, { anew = false } = {}) {
      close(false);
      if (!cover) return;
      if (anew) results.delete(cover.uri);
      void start(cover);
    },
  };
}
