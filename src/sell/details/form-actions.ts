import { useQueryClient } from '@tanstack/react-query';

import type { CategorySuggestion } from '@/data/listings/ai';
import { CATEGORIES_KEY, useCategories, type Category } from '@/data/taxonomy';

import { useFieldValue, useListingForm } from '../form/form-context';
import type { ListingFormState, ListingPatch } from '../form/form-state';

const NO_BRAND = { brand_id: undefined, brand_other: undefined };

export const NO_CATEGORY: ListingPatch = {
  category_id: undefined,
  subcategory_id: undefined,
  item_type_id: undefined,
  item_type_required: false,
  ...NO_BRAND,
};

const isService = (categories: Category[] | undefined, categoryId?: number) =>
  categories?.find(({ id }) => id === categoryId)?.kind === 'service';

export function useIsServiceCategory() {
  return isService(useCategories().data, useFieldValue('category_id'));
}

/** Writes a place in the taxonomy together with all that depends on it. */
export function listingFormActions(
  form: ListingFormState,
  readCategories: () => Category[] | undefined,
) {
  // A service has no condition to choose, but every listing must have one.
  const withCategory = (category_id: number): ListingPatch => ({
    ...NO_CATEGORY,
    category_id,
    ...(isService(readCategories(), category_id) && { condition: 'new' }),
  });

  return {
    applyCategory: (id: number) => form.set(withCategory(id)),
    applySubcategory: (id: number, selectable: boolean) =>
      form.set({
        subcategory_id: id,
        item_type_id: undefined,
        item_type_required: !selectable,
        ...NO_BRAND,
      }),
    applyItemType: (id: number) => form.set({ item_type_id: id }),
    applySuggestion: ({ category_id, subcategory_id, item_type_id }: CategorySuggestion) =>
      form.set({
        ...withCategory(category_id),
        subcategory_id,
        item_type_id: item_type_id ?? undefined,
        item_type_required: item_type_id !== null,
      }),
  };
}

export function useListingFormActions() {
  const cache = useQueryClient();
  return listingFormActions(useListingForm(), () => cache.getQueryData(CATEGORIES_KEY));
}
