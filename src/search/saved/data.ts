import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { whileOnline } from '@/data/load-state';
import { useUserId } from '@/data/session';

import { cutText } from '../cut-text';
import { SAVED_SEARCH_LABEL_MAX, type SavedSearchInput } from './model';

const SELECT = '*, cities(name, state_name)';

const keyOf = (userId: string | null) => ['saved-searches', userId] as const;

const storedLabel = (label: string) => cutText(label.trim(), SAVED_SEARCH_LABEL_MAX);

async function fetchSavedSearches() {
  const { data, error } = await supabase
    .from('saved_searches')
    .select(SELECT)
    .order('created_at', { ascending: false });
  if (error) throw error;
  return data;
}

export type SavedSearchRow = Awaited<ReturnType<typeof fetchSavedSearches>>[number];

export function useSavedSearches({ enabled = true } = {}) {
  const userId = useUserId();
  return useQuery({
    queryKey: keyOf(userId),
    queryFn: fetchSavedSearches,
    enabled: enabled && userId !== null,
  });
}

async function createSavedSearch(userId: string | null, input: SavedSearchInput) {
  if (userId === null) throw new Error('Authentication required');
  const { data, error } = await supabase
    .from('saved_searches')
    .insert({
      user_id: userId,
      label: storedLabel(input.label),
      notify: input.notify,
      query: input.query,
      category_id: input.categoryId,
      subcategory_id: input.subcategoryId,
      item_type_id: input.itemTypeId,
      min_price: input.minPrice,
      max_price: input.maxPrice,
      city_id: input.cityId,
      state_name: input.stateName,
      lat: input.lat,
      lng: input.lng,
      radius_km: input.radiusKm,
    })
    .select(SELECT)
    .single();
  if (error) throw error;
  return data;
}

export function useCreateSavedSearch() {
  const cache = useQueryClient();
  const userId = useUserId();
  const refresh = () => cache.invalidateQueries({ queryKey: keyOf(userId) });
  return useMutation({
    mutationFn: (input: SavedSearchInput) => createSavedSearch(userId, input),
    // Pending until the list holds the row: before that, the search could be saved once more.
    onSuccess: () => whileOnline(refresh()),
    // It may be only the answer that was lost.
    onError: () => void refresh(),
  });
}

/** Shows a change in the list at once, and takes it back when the backend refuses. */
function useListChange<Change>(
  send: (change: Change) => PromiseLike<{ error: unknown }>,
  patch: (rows: SavedSearchRow[], change: Change) => SavedSearchRow[],
) {
  const cache = useQueryClient();
  const queryKey = keyOf(useUserId());
  return useMutation({
    mutationKey: queryKey,
    // One after the other, so that the last of several quick taps is the one that stays.
    scope: { id: 'saved-searches' },
    async mutationFn(change: Change) {
      const { error } = await send(change);
      if (error) throw error;
    },
    async onMutate(change) {
      await cache.cancelQueries({ queryKey });
      const previous = cache.getQueryData<SavedSearchRow[]>(queryKey);
      cache.setQueryData(queryKey, previous && patch(previous, change));
      return previous;
    },
    onError: (_error, _change, previous) => void cache.setQueryData(queryKey, previous),
    onSettled() {
      const isLast = cache.isMutating({ mutationKey: queryKey }) === 1;
      if (isLast) void cache.invalidateQueries({ queryKey });
    },
  });
}

type Update = { id: string; label?: string; notify?: boolean };

const columnsOf = ({ label, notify }: Update) => ({
  ...(label !== undefined && { label: storedLabel(label) }),
  ...(notify !== undefined && { notify }),
});

export const useUpdateSavedSearch = () =>
  useListChange<Update>(
    (update) => supabase.from('saved_searches').update(columnsOf(update)).eq('id', update.id),
    (rows, update) =>
      rows.map((row) => (row.id === update.id ? { ...row, ...columnsOf(update) } : row)),
  );

export const useDeleteSavedSearch = () =>
  useListChange<string>(
    (id) => supabase.from('saved_searches').delete().eq('id', id),
    (rows, id) => rows.filter((row) => row.id !== id),
  );
