import { useState } from 'react';

import type { CategorySuggestion } from '@/data/listings/ai';
import { MissingRows } from '@/data/MissingRows';
import {
  categoriesQuery,
  categoryIcon,
  itemTypesQuery,
  subcategoriesQuery,
  useCategories,
  useItemTypes,
  useSubcategories,
  useTaxonomyName,
} from '@/data/taxonomy';
import { SelectOptionsList } from '@/ui/fields/SelectOptionsList';
import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';

import { useListingFormActions } from './form-actions';
import { useCategorySelection } from './useCategorySelection';

type CategorySheetsProps = {
  suggestions: CategorySuggestion[];
  /** Each raise of this counter opens the sheet once. */
  categoryOpenRequest: number;
};

/** Category, subcategory and item type, one after the other in one sheet. */
export function CategorySheets({ suggestions, categoryOpenRequest }: CategorySheetsProps) {
  const { translate } = useTranslate();
  const nameOf = useTaxonomyName();
  const actions = useListingFormActions();
  const selection = useCategorySelection(suggestions);
  const { selectedCategory, selectedSubcategory } = selection;
  const categories = useCategories().data;
  const subcategories = useSubcategories(selection.categoryId).data;
  const itemTypes = useItemTypes(selection.subcategoryId).data;
  const [isOpen, setIsOpen] = useState(false);
  // An answer that comes while the sheet is open would move its rows from under the finger.
  const [offered, setOffered] = useState(suggestions);
  const [level, setLevel] = useState(0);
  const [handledRequest, setHandledRequest] = useState(0);

  if (categoryOpenRequest > handledRequest) {
    setHandledRequest(categoryOpenRequest);
    setOffered(suggestions);
    setLevel(0);
    setIsOpen(true);
  }

  function chooseCategory(id: number) {
    const suggestion = offered[-id - 1];
    if (suggestion) {
      actions.applySuggestion(suggestion);
      setIsOpen(false);
    } else {
      actions.applyCategory(id);
      setLevel(1);
    }
  }

  function chooseSubcategory(id: number) {
    const selectable = subcategories?.find((row) => row.id === id)?.is_selectable ?? true;
    actions.applySubcategory(id, selectable);
    if (selectable) setIsOpen(false);
    else setLevel(2);
  }

  function chooseItemType(id: number) {
    actions.applyItemType(id);
    setIsOpen(false);
  }

  const deeper =
    level === 1
      ? {
          rows: subcategories,
          missing: <MissingRows list={subcategoriesQuery(selection.categoryId)} />,
          value: selection.subcategoryId,
          onSelect: chooseSubcategory,
          title: selectedCategory
            ? nameOf(selectedCategory)
            : translate('listing.selectSubcategory'),
        }
      : {
          rows: itemTypes,
          missing: <MissingRows list={itemTypesQuery(selection.subcategoryId)} />,
          value: selection.itemTypeId,
          onSelect: chooseItemType,
          title: selectedSubcategory
            ? nameOf(selectedSubcategory)
            : translate('listing.selectItemType'),
        };
  // One that only hid would come up again by itself, over whatever is done then.
  if (isOpen && level > 0 && deeper.rows?.length === 0) setIsOpen(false);

  const pinned = offered.map((suggestion, index) => {
    const category = categories?.find(({ id }) => id === suggestion.category_id);
    return {
      id: -(index + 1),
      label: nameOf(suggestion),
      sublabel: category && nameOf(category),
      selected: selection.isChosen(suggestion),
    };
  });

  return (
    <Sheet
      visible={isOpen}
      size="tall"
      backdropTestID="select-backdrop"
      title={level === 0 ? translate('listing.selectCategory') : deeper.title}
      onBack={level > 0 ? () => setLevel(level - 1) : undefined}
      onClose={() => setIsOpen(false)}
    >
      {level === 0 ? (
        <SelectOptionsList
          options={(categories ?? []).map((row) => ({
            id: row.id,
            label: nameOf(row),
            icon: categoryIcon(row.slug),
          }))}
          missing={!categories && <MissingRows list={categoriesQuery} />}
          value={selection.categoryId}
          onSelect={chooseCategory}
          pinnedOptions={pinned}
          pinnedLabel={translate('listing.ai.suggestionsHeader')}
          pinnedIcon="sparkles"
          pinnedBadge={translate('listing.ai.badge')}
          optionsLabel={translate('listing.allCategories')}
        />
      ) : (
        <SelectOptionsList
          key={level}
          options={(deeper.rows ?? []).map((row) => ({ id: row.id, label: nameOf(row) }))}
          missing={!deeper.rows && deeper.missing}
          value={deeper.value}
          onSelect={deeper.onSelect}
        />
      )}
    </Sheet>
  );
}
