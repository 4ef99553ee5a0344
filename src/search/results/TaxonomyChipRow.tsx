import { useState } from 'react';
import { View } from 'react-native';

import { MissingRows } from '@/data/MissingRows';
import { categoriesQuery, useTaxonomyName, type ItemType } from '@/data/taxonomy';
import { Chip } from '@/ui/controls/Chip';
import { useTranslate } from '@/ui/i18n';
import { DropdownMenu, MenuRow } from '@/ui/overlays/DropdownMenu';
import { Layout, Space } from '@/ui/tokens';

import type { TaxonomyPath } from '../filters';
import { Pill } from '../Pill';
import { UnderlinedButton } from '../UnderlinedButton';

type Options = readonly ItemType[];
type Select = (id: number | null) => void;

type FacetChipProps = {
  placeholder: string;
  options: Options;
  selectedId: number | null;
  onSelect: Select;
};

function FacetChip({ placeholder, options, selectedId, onSelect }: FacetChipProps) {
  const { translate } = useTranslate();
  const nameOf = useTaxonomyName();
  const [isOpen, setIsOpen] = useState(false);
  const selected = options.find(({ id }) => id === selectedId);

  function choose(id: number | null) {
    onSelect(id === selectedId ? null : id);
    setIsOpen(false);
  }

  return (
    <>
      <Chip
        expandable
        label={selected ? nameOf(selected) : placeholder}
        selected={selected !== undefined}
        onPress={() => setIsOpen(true)}
      />
      <DropdownMenu visible={isOpen} label={placeholder} onClose={() => setIsOpen(false)}>
        <MenuRow
          label={translate('search.all')}
          selected={selectedId === null}
          onPress={() => choose(null)}
        />
        {/* Only the chip of the categories is there without any. */}
        {options.length === 0 && <MissingRows list={categoriesQuery} />}
        {options.map((option) => (
          <MenuRow
            key={option.id}
            label={nameOf(option)}
            selected={option.id === selectedId}
            onPress={() => choose(option.id)}
          />
        ))}
      </DropdownMenu>
    </>
  );
}

type TaxonomyChipRowProps = TaxonomyPath & {
  categories: Options;
  subcategories: Options;
  itemTypes: Options;
  onCategory: Select;
  onSubcategory: Select;
  onItemType: Select;
  priceLabel: string | null;
  onClearPrice: () => void;
  onClearAll: () => void;
};

export function TaxonomyChipRow(props: TaxonomyChipRowProps) {
  const { categoryId, subcategoryId, subcategories, itemTypes, priceLabel } = props;
  const { translate } = useTranslate();
  return (
    <View style={[Layout.wrap2, { alignItems: 'center', paddingBottom: Space.xs }]}>
      <FacetChip
        placeholder={translate('search.category')}
        options={props.categories}
        selectedId={categoryId}
        onSelect={props.onCategory}
      />
      {categoryId !== null && subcategories.length > 0 && (
        <FacetChip
          placeholder={translate('search.subcategory')}
          options={subcategories}
          selectedId={subcategoryId}
          onSelect={props.onSubcategory}
        />
      )}
      {subcategoryId !== null && itemTypes.length > 0 && (
        <FacetChip
          placeholder={translate('search.itemType')}
          options={itemTypes}
          selectedId={props.itemTypeId}
          onSelect={props.onItemType}
        />
      )}
      {priceLabel && (
        <Pill
          active
          label={priceLabel}
          accessibilityLabel={`${translate('common.clear')}: ${priceLabel}`}
          trailingIcon="close"
          onPress={props.onClearPrice}
        />
      )}
      {(priceLabel !== null || categoryId !== null) && (
        <View style={{ marginLeft: Space.xs }}>
          <UnderlinedButton label={translate('search.clearFilters')} onPress={props.onClearAll} />
        </View>
      )}
    </View>
  );
}
