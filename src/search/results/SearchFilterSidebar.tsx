import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';

import { categoryIcon, useCategories, useTaxonomyName } from '@/data/taxonomy';
import { Card } from '@/ui/controls/Card';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Radius, Space } from '@/ui/tokens';

import { PriceField } from '../pickers/PriceField';

export const SIDEBAR_WIDTH = 260;

type FilterGroupProps = { title: string; last?: boolean; children: ReactNode };

function FilterGroup({ title, last = false, children }: FilterGroupProps) {
  const theme = useTheme();
  return (
    <View
      style={{
        gap: Space.sm,
        paddingVertical: Space.lg,
        borderBottomWidth: last ? 0 : 1,
        borderColor: theme.border,
      }}
    >
      <Text accessibilityRole="header" rung="bodyStrong" serif>
        {title}
      </Text>
      {children}
    </View>
  );
}

type CategoryRowProps = { label: string; icon?: IconName; selected: boolean; onPress: () => void };

function CategoryRow({ label, icon, selected, onPress }: CategoryRowProps) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  const restingColor = isHovered ? 'text' : 'textSecondary';
  const color = selected ? 'onTint' : restingColor;
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityState={{ selected }}
      aria-pressed={selected}
      onPress={onPress}
      style={[
        Layout.row2,
        { minHeight: Control.sm, padding: Space.sm, borderRadius: Radius.sm },
        isHovered && { backgroundColor: theme.tintSoft },
        selected && { backgroundColor: theme.tintSolid },
      ]}
    >
      {icon && <Icon name={icon} size="sm" color={theme[color]} />}
      <Text rung="label" color={color} style={{ flex: 1, minWidth: 0 }}>
        {label}
      </Text>
    </PlainPressable>
  );
}

type SearchFilterSidebarProps = {
  minPrice: string;
  maxPrice: string;
  onMinPriceChange: (digits: string) => void;
  onMaxPriceChange: (digits: string) => void;
  categoryId: number | null;
  onCategoryChange: (id: number | null) => void;
};

/** Every change applies at once. */
export function SearchFilterSidebar({
  categoryId,
  onCategoryChange,
  ...price
}: SearchFilterSidebarProps) {
  const { translate } = useTranslate();
  const nameOf = useTaxonomyName();
  const { data: categories } = useCategories();
  return (
    <View
      testID="search-sidebar"
      style={{ width: SIDEBAR_WIDTH, flexShrink: 0, paddingVertical: Space.xl }}
    >
      <Card style={{ flexShrink: 1 }}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ paddingHorizontal: Space.lg }}
        >
          <FilterGroup title={translate('search.price')}>
            <PriceField
              size="compact"
              value={price.minPrice}
              onChange={price.onMinPriceChange}
              placeholder={translate('search.minPrice')}
            />
            <PriceField
              size="compact"
              value={price.maxPrice}
              onChange={price.onMaxPriceChange}
              placeholder={translate('search.maxPrice')}
            />
          </FilterGroup>
          <FilterGroup last title={translate('search.category')}>
            <View style={{ gap: Space.hair }}>
              <CategoryRow
                label={translate('search.all')}
                selected={categoryId === null}
                onPress={() => onCategoryChange(null)}
              />
              {categories?.map((category) => (
                <CategoryRow
                  key={category.id}
                  icon={categoryIcon(category.slug)}
                  label={nameOf(category)}
                  selected={category.id === categoryId}
                  onPress={() => onCategoryChange(category.id === categoryId ? null : category.id)}
                />
              ))}
            </View>
          </FilterGroup>
        </ScrollView>
      </Card>
    </View>
  );
}
