import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState, useSyncExternalStore } from 'react';

import {
  useDescribeListing,
  useSuggestSubcategories,
  warmListingAnalysisFunctions,
} from '@/data/listings/ai';
import { prepareListingPhotoForAnalysis } from '@/data/media/upload';
import { brandsQueryOptions } from '@/data/taxonomy';

import { useListingFormActions } from '../details/form-actions';
import { useListingForm } from '../form/form-context';
import { useWhenGone } from '../useWhenGone';
import { createAutofill } from './autofill';

/** The AI's help with a new listing. It begins when it is told of a cover photo. */
export function useListingAutofill({ enabled }: { enabled: boolean }) {
  const form = useListingForm();
  const cache = useQueryClient();
  const { applySuggestion } = useListingFormActions();
  const { mutateAsync: suggest } = useSuggestSubcategories();
  const { mutateAsync: describe } = useDescribeListing();
  const [autofill] = useState(() =>
    createAutofill(form, {
      prepare: prepareListingPhotoForAnalysis,
      suggest,
      describe,
      applySuggestion,
      fetchBrands: (subcategoryId) => cache.fetchQuery(brandsQueryOptions(subcategoryId)),
    }),
  );
  const category = useSyncExternalStore(autofill.category.subscribe, autofill.category.read);
  const draft = useSyncExternalStore(autofill.draft.subscribe, autofill.draft.read);

  useEffect(() => {
    if (enabled) warmListingAnalysisFunctions();
  }, [enabled]);
  useWhenGone(autofill.stop);

  const { onPhotosChanged, accept, regenerate } = autofill;
  return {
    ...category,
    onPhotosChanged,
    draft: { ...draft, accept, regenerate, dismiss: autofill.draft.dismiss },
  };
}
