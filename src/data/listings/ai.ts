import { FunctionsHttpError } from '@supabase/supabase-js';
import { useMutation } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { functionUrl, supabase } from '@/data/backend';
import { fetchWithin, TIME_LIMITS_MS } from '@/data/backend/time-limit';
import type { LocalImage } from '@/data/media/local-image';
import { prepareListingPhotoForAnalysis, type AnalysisPayload } from '@/data/media/upload';
import { settings } from '@/settings';

import {
  readDescribeStream,
  type DescriptionProgress,
  type DescriptionResult,
} from './describe-stream';

export type { DescriptionProgress, DescriptionResult } from './describe-stream';

export type CategorySuggestion = {
  category_id: number;
  subcategory_id: number;
  /** Null when the suggestion stops at the subcategory. */
  item_type_id: number | null;
  name_es: string;
  name_en: string | null;
};

export type CategorySuggestionResult = { suggestions: CategorySuggestion[]; confident: boolean };

type SuggestAnswer = {
  suggestions?: (Omit<CategorySuggestion, 'item_type_id'> & { item_type_id?: number | null })[];
  confident?: unknown;
};

async function suggestSubcategories(payload: AnalysisPayload): Promise<CategorySuggestionResult> {
  const { data, error } = await supabase.functions.invoke<SuggestAnswer>('suggest-category', {
    body: { ...payload, confidence_version: 1 },
  });
  if (error) throw error;
  if (!data) throw new Error('suggest-category returned no data');
  return {
    suggestions: (data.suggestions ?? []).map((suggestion) => ({
      ...suggestion,
      item_type_id: suggestion.item_type_id ?? null,
    })),
    confident: data.confident === true,
  };
}

export const useSuggestSubcategories = () => useMutation({ mutationFn: suggestSubcategories });

/** Categories for the cover photo; none for one that is stored already. */
export function useCoverSuggestions(photos: readonly LocalImage[]): CategorySuggestion[] {
  const [answer, setAnswer] = useState<{ uri: string; suggestions: CategorySuggestion[] }>();
  const cover = photos[0]?.remoteId ? undefined : photos[0];
  const { uri, width, height } = cover ?? {};

  useEffect(() => {
    if (uri === undefined || width === undefined || height === undefined) return;
    let isCurrent = true;
    prepareListingPhotoForAnalysis({ uri, width, height })
      .then(suggestSubcategories)
      .then(
        ({ suggestions }) => isCurrent && setAnswer({ uri, suggestions }),
        () => isCurrent && setAnswer((known) => (known?.uri === uri ? undefined : known)),
      );
    return () => {
      isCurrent = false;
    };
  }, [uri, width, height]);

  return answer && answer.uri === uri ? answer.suggestions : [];
}

export type DescribeRequest = {
  payload: AnalysisPayload;
  onProgress: (progress: DescriptionProgress) => void;
  signal: AbortSignal;
};

/** Title and description for a photo, handed over while they are being written. */
export async function streamDescribeListing({
  payload,
  onProgress,
  signal,
}: DescribeRequest): Promise<DescriptionResult> {
  const { data } = await supabase.auth.getSession();
  if (!data.session) throw new Error('describe-listing: no session');
  const response = await fetchWithin(TIME_LIMITS_MS.stream, functionUrl('describe-listing'), {
    method: 'POST',
    headers: {
      Accept: 'application/x-ndjson',
      'Content-Type': 'application/json',
      apikey: settings.backendKey,
      Authorization: `Bearer ${data.session.access_token}`,
    },
    body: JSON.stringify(payload),
    signal,
  });
  if (!response.ok || !response.body) {
    const refusal = await response.json().catch(() => null);
    throw new Error(typeof refusal?.error === 'string' ? refusal.error : 'description_failed');
  }
  return readDescribeStream(response.body, onProgress, signal);
}

export const useDescribeListing = () => useMutation({ mutationFn: streamDescribeListing });

async function createImageSearch(payload: AnalysisPayload): Promise<string> {
  const { data, error } = await supabase.functions.invoke<{ search_id?: string }>(
    'search-by-image',
    { body: payload },
  );
  if (error instanceof FunctionsHttpError && error.context.status === 429) {
    throw new Error('rate_limited');
  }
  if (error || !data?.search_id) throw new Error('search_by_image_failed');
  return data.search_id;
}

/** Starts a search by photo and answers its id. */
export const useCreateImageSearch = () => useMutation({ mutationFn: createImageSearch });

let isWarm = false;

/** Wakes the server functions before a photo is sent to them, once per run. */
export function warmListingAnalysisFunctions(): void {
  if (isWarm) return;
  isWarm = true;
  for (const name of ['suggest-category', 'describe-listing', 'search-by-image']) {
    fetch(functionUrl(name), { method: 'OPTIONS' }).catch(() => undefined);
  }
}
