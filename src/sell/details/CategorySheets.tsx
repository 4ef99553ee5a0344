import { useState } from 'react';
import { View } from 'react-native';

import type { CategorySuggestion } from '@/data/listings/ai';
import {
  categoryIcon,
  useCategories,
  useItemTypes,
  useSubcategories,
  useTaxonomyName,
} from '@/data/taxonomy';
import { Loader } from '@/ui/controls/Loader';
import { SelectOptionsList } from '@/ui/fields/SelectOptionsList';
import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { useTheme } from '@/ui/theme';
import { Layout } from '@/ui/tokens';

import { useListingFormActions } from './form-actions';
import { useCategorySelection } from './useCategorySelection';

function LevelLoader() {
  const { tint } = useTheme();
  return (
    <View style={[Layout.centered, { minHeight: 120 }]}>
      <Loader color={tint} />
    </View>
  );
}

type CategorySheetsProps = {
  suggestions: CategorySuggestion[];
  /** Each raise of this counter opens the sheet once, as soon as there are categories. */
  categoryOpenRequest: number;
};

/** Category, subcategory and item type, one after the other in one sheet. */
export function CategorySheets({ suggestions, categoryOpenRequest }: CategorySheetsProps) {
  const { translate } = useTranslate();
  const nameOf = useTaxonomyName();
  const actions = useListingFormActions();
  const selection = useCategorySelection(suggestions);
  const { selectedCategory, selectedSubcategory } = selection;
  const categories = useCategories().data ?? [];
  const subcategories = useSubcategories(selection.categoryId);
  const itemTypes = useItemTypes(selection.subcategoryId);
  const [isOpen, setIsOpen] = useState(false);
  // An answer that comes while the sheet is open would move its rows from under the finger.
  const [offered, setOffered] = useState(suggestions);
  const [level, setLevel] = useState(0);
  const [handledRequest, setHandledRequest] = useState(0);

  if (categoryOpenRequest > handledRequest && categories.length > 0) {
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
    const selectable = subcategories.data?.find((row) => row.id === id)?.is_selectable ?? true;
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
          query: subcategories,
          value: selection.subcategoryId,
          onSelect: chooseSubcategory,
          title: selectedCategory
            ? nameOf(selectedCategory)
            : translate('listing.selectSubcategory'),
        }
      : {
          query: itemTypes,
          value: selection.itemTypeId,
          onSelect: chooseItemType,
          title: selectedSubcategory
            ? nameOf(selectedSubcategory)
            : translate('listing.selectItemType'),
        };
  const rows = deeper.query.data;
  // Also without a network: a sheet that hid would come up again by itself, over whatever is done then.
  const isLoading = !rows && deeper.query.isEnabled && !deeper.query.isError;
  const isEmpty = level > 0 && !isLoading && !rows?.length;

  const pinned = offered.map((suggestion, index) => {
    const category = categories.find(({ id }) => id === suggestion.category_id);
    return {
      id: -(index + 1),
      label: nameOf(suggestion),
      sublabel: category && nameOf(category),
      selected: selection.isChosen(suggestion),
    };
  });

  return (
    <Sheet
      visible={isOpen && !isEmpty}
      size="tall"
      backdropTestID="select-backdrop"
      title={level === 0 ? translate('listing.selectCategory') : deeper.title}
      onBack={level > 0 ? () => setLevel(level - 1) : undefined}
      onClose={() => setIsOpen(false)}
    >
      {level === 0 && (
        <SelectOptionsList
          options={categories.map((row) => ({
            id: row.id,
            label: nameOf(row),
            icon: categoryIcon(row.slug),
          }))}
          value={selection.categoryId}
          onSelect={chooseCategory}
          pinnedOptions={pinned}
          pinnedLabel={translate('listing.ai.suggestionsHeader')}
          pinnedIcon="sparkles"
          pinnedBadge={translate('listing.ai.badge')}
          optionsLabel={translate('listing.allCategories')}
        />
      )}
      {level > 0 && isLoading && <LevelLoader />}
      {level > 0 && rows && (
        <SelectOptionsList
          key={level}
          options={rows.map((row) => ({ id: row.id, label: nameOf(row) }))}
          value={deeper.value}
          onSelect={deeper.onSelect}
        />
      )}
    </Sheet>
  );
}
