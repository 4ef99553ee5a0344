import type { CategorySuggestion, CategorySuggestionResult } from '@/data/listings/ai';
import type { LocalImage } from '@/data/media/local-image';
import type { AnalysisPayload } from '@/data/media/upload';

import { createAnalysis, type AnalysisPhase } from './analysis';

type CategoryState = { phase: AnalysisPhase; suggestions: CategorySuggestion[] };

export type CategoryServices = {
  prepare: (photo: LocalImage) => Promise<AnalysisPayload>;
  suggest: (payload: AnalysisPayload) => Promise<CategorySuggestionResult>;
};

const NOTHING_FOUND: CategorySuggestionResult = { suggestions: [], confident: false };

/** Likely categories for the cover photo. `onSettled` hears the one that the AI is sure of, if any. */
export function createCategoryAnalysis(
  { prepare, suggest }: CategoryServices,
  onSettled: (sure?: CategorySuggestion) => void,
) {
  const analysis = createAnalysis<CategoryState>({ phase: 'idle', suggestions: [] });
  let isSettled = false;

  async function lookAt(cover: LocalImage | undefined) {
    const run = analysis.startRun();
    isSettled = false;
    analysis.change({ phase: cover ? 'loading' : 'idle', suggestions: [] });
    if (!cover) return;

    const payload = await prepare(cover).catch(() => undefined);
    if (!payload) return run.show(() => analysis.change({ phase: 'error' }));
    if (!run.isCurrent()) return;
    const { suggestions, confident } = await suggest(payload).catch(() => NOTHING_FOUND);
    run.show(() => {
      isSettled = true;
      analysis.change({ phase: suggestions.length > 0 ? 'done' : 'error', suggestions });
      onSettled(confident ? suggestions[0] : undefined);
    });
  }

  return {
    read: analysis.read,
    subscribe: analysis.subscribe,
    generation: analysis.generation,
    stop: analysis.endRun,
    isSettled: () => isSettled,
    lookAt,
  };
}
