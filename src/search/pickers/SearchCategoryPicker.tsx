import { useRef, useState, type ReactNode } from 'react';
import { ScrollView, View, type LayoutChangeEvent } from 'react-native';

import { MissingRows } from '@/data/MissingRows';
import {
  categoriesQuery,
  categoryIcon,
  itemTypesQuery,
  subcategoriesQuery,
  useItemTypes,
  useSubcategories,
  useTaxonomyName,
  type Category,
  type ItemType,
} from '@/data/taxonomy';
import { Divider } from '@/ui/controls/Divider';
import { Icon } from '@/ui/controls/Icon';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Space } from '@/ui/tokens';

import { NO_TAXONOMY, type TaxonomyPath } from '../filters';
import { ColumnTitle, GroupRow, OPTION_LIST, OptionRow, TwoColumns } from './columns';
import { PickerFooter } from './PickerFooter';
import { PickerPanel, type PickerProps } from './PickerPanel';

type LevelProps = {
  title: string;
  options?: ItemType[];
  /** Stands below the rows until there are any. */
  missing: ReactNode;
  selectedId: number | null;
  onSelect: (id: number | null) => void;
};

function Level({ title, options, missing, selectedId, onSelect }: LevelProps) {
  const { translate } = useTranslate();
  const nameOf = useTaxonomyName();
  return (
    <>
      <ColumnTitle>{title}</ColumnTitle>
      <OptionRow
        label={translate('search.all')}
        selected={selectedId === null}
        onPress={() => onSelect(null)}
      />
      {!options && missing}
      {options?.map((option) => (
        <OptionRow
          key={option.id}
          label={nameOf(option)}
          selected={option.id === selectedId}
          onPress={() => onSelect(option.id)}
        />
      ))}
    </>
  );
}

type CategoryChoiceProps = TaxonomyPath & {
  categories: readonly Category[];
  onApply: (
    categoryId: number | null,
    subcategoryId: number | null,
    itemTypeId: number | null,
  ) => void;
  onClose: () => void;
};

function CategoryChoice({ categories, onApply, onClose, ...applied }: CategoryChoiceProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const nameOf = useTaxonomyName();
  const [{ categoryId, subcategoryId, itemTypeId }, setPending] = useState<TaxonomyPath>(applied);
  const subcategories = useSubcategories(categoryId).data;
  const itemTypes = useItemTypes(subcategoryId);
  const options = useRef<ScrollView>(null);
  const choose = (path: Partial<TaxonomyPath>) => setPending({ ...NO_TAXONOMY, ...path });

  // The item types open under a long list of subcategories, where nobody would see them.
  function revealItemTypes({ nativeEvent }: LayoutChangeEvent) {
    if (subcategoryId === applied.subcategoryId || !itemTypes.data?.length) return;
    options.current?.scrollTo({ y: Math.max(0, nativeEvent.layout.y - 2 * Control.lg) });
  }

  const groups = (
    <>
      <GroupRow
        compact
        label={translate('listing.allCategories')}
        selected={categoryId === null}
        onPress={() => choose({})}
      />
      {categories.length === 0 && <MissingRows list={categoriesQuery} />}
      {categories.map((category) => (
        <GroupRow
          compact
          key={category.id}
          icon={categoryIcon(category.slug)}
          label={nameOf(category)}
          selected={category.id === categoryId}
          onPress={() => choose({ categoryId: category.id })}
        />
      ))}
    </>
  );

  return (
    <>
      <TwoColumns groups={groups}>
        {categories.some(({ id }) => id === categoryId) ? (
          <ScrollView
            key={categoryId}
            ref={options}
            showsVerticalScrollIndicator={false}
            contentContainerStyle={OPTION_LIST}
          >
            <Level
              title={translate('search.subcategory')}
              options={subcategories}
              missing={<MissingRows list={subcategoriesQuery(categoryId)} />}
              selectedId={subcategoryId}
              onSelect={(id) => choose({ categoryId, subcategoryId: id })}
            />
            {subcategoryId !== null && (
              <View
                key={`${subcategoryId}:${itemTypes.status}`}
                onLayout={revealItemTypes}
                style={{ marginTop: Space.sm }}
              >
                <Divider />
                <Level
                  title={translate('search.itemType')}
                  options={itemTypes.data}
                  missing={<MissingRows list={itemTypesQuery(subcategoryId)} />}
                  selectedId={itemTypeId}
                  onSelect={(id) => choose({ categoryId, subcategoryId, itemTypeId: id })}
                />
              </View>
            )}
          </ScrollView>
        ) : (
          <View style={[Layout.centered, { gap: Space.sm, minHeight: 180, padding: Space.lg }]}>
            <Icon name="grid-outline" size="xl" color={theme.textSecondary} />
            <Text rung="bodySmall" color="textSecondary" style={{ textAlign: 'center' }}>
              {translate('listing.allCategories')}
            </Text>
          </View>
        )}
      </TwoColumns>
      <PickerFooter
        resetLabel={translate('search.area.reset')}
        onReset={() => choose({})}
        applyLabel={translate('search.applyFilters')}
        onApply={() => {
          onApply(categoryId, subcategoryId, itemTypeId);
          onClose();
        }}
      />
    </>
  );
}

export function SearchCategoryPicker({
  visible,
  mobileTop,
  ...choice
}: PickerProps & CategoryChoiceProps) {
  const { translate } = useTranslate();
  return (
    <PickerPanel
      visible={visible}
      mobileTop={mobileTop}
      onClose={choice.onClose}
      label={translate('search.category')}
      testID="search-category-panel"
      height={{ share: 0.7, max: 590 }}
    >
      <CategoryChoice {...choice} />
    </PickerPanel>
  );
}
