import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { whileOnline } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { useOptimisticChange } from '@/data/useOptimisticChange';

import { cutText } from '../cut-text';
import { SAVED_SEARCH_LABEL_MAX, type SavedSearchInput } from './model';
import { SAVED_SEARCH_SELECT } from './selects';

const keyOf = (userId: string | null) => ['saved-searches', userId] as const;

const storedLabel = (label: string) => cutText(label.trim(), SAVED_SEARCH_LABEL_MAX);

async function fetchSavedSearches() {
  const { data, error } = await supabase
    .from('saved_searches')
    .select(SAVED_SEARCH_SELECT)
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
    .select(SAVED_SEARCH_SELECT)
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

function useListChange<Change>(
  write: (change: Change) => PromiseLike<{ error: unknown }>,
  patchRows: (rows: SavedSearchRow[], change: Change) => SavedSearchRow[],
) {
  return useOptimisticChange({
    queryKey: keyOf(useUserId()),
    async send(change: Change) {
      const { error } = await write(change);
      if (error) throw error;
    },
    patch: (rows: SavedSearchRow[] | undefined, change) => rows && patchRows(rows, change),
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
