import type { CategorySuggestion } from '@/data/listings/ai';
import { useCategories, useItemTypes, useSubcategories, useTaxonomyName } from '@/data/taxonomy';

import { useFieldError, useFieldValue } from '../form/form-context';

type Place = { subcategory_id?: number; item_type_id?: number | null };

export const suggestionKey = ({ subcategory_id, item_type_id }: Place) =>
  `${subcategory_id}:${item_type_id ?? 'leaf'}`;

/** Where the form stands in the taxonomy. Suggestions lend their names while the lists load. */
export function useCategorySelection(suggestions: CategorySuggestion[]) {
  const nameOf = useTaxonomyName();
  const categoryId = useFieldValue('category_id');
  const subcategoryId = useFieldValue('subcategory_id');
  const itemTypeId = useFieldValue('item_type_id');
  const firstError = useFieldError('category_id', 'subcategory_id', 'item_type_id');
  const selectedCategory = useCategories().data?.find(({ id }) => id === categoryId);
  const selectedSubcategory = useSubcategories(categoryId).data?.find(
    ({ id }) => id === subcategoryId,
  );
  const selectedItemType = useItemTypes(subcategoryId).data?.find(({ id }) => id === itemTypeId);

  const subcategory =
    selectedSubcategory ??
    suggestions.find((each) => each.item_type_id === null && each.subcategory_id === subcategoryId);
  const itemType =
    selectedSubcategory?.is_selectable === false
      ? (selectedItemType ?? suggestions.find((each) => each.item_type_id === itemTypeId))
      : undefined;
  const key = suggestionKey({ subcategory_id: subcategoryId, item_type_id: itemTypeId });

  return {
    categoryId,
    subcategoryId,
    itemTypeId,
    selectedCategory,
    selectedSubcategory,
    path: [selectedCategory, subcategory, itemType]
      .flatMap((row) => (row ? nameOf(row) : []))
      .join(' › '),
    firstError,
    isChosen: (suggestion: CategorySuggestion) =>
      suggestion.category_id === categoryId && suggestionKey(suggestion) === key,
  };
}
