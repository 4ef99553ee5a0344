import { useState } from 'react';
import { View } from 'react-native';

import { useTaxonomyName } from '@/data/taxonomy';
import { Chip } from '@/ui/controls/Chip';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

import { isSameSelection, visibleFilters, type ReviewSelection } from '../filters';
import type { ReviewFacets } from '../review';

const COLLAPSED_COUNT = 5;
const TOGGLE_SIZE = 31;

type ReviewFilterBarProps = {
  facets: ReviewFacets;
  selection: ReviewSelection;
  onChange: (selection: ReviewSelection) => void;
};

export function ReviewFilterBar({ facets, selection, onChange }: ReviewFilterBarProps) {
  const theme = useTheme();
  const nameOf = useTaxonomyName();
  const { translate } = useTranslate();
  const [isExpanded, setIsExpanded] = useState(false);
  const options = visibleFilters(facets);
  if (options.length === 0) return null;

  return (
    <View style={[Layout.wrap2, { alignItems: 'center' }]}>
      {(isExpanded ? options : options.slice(0, COLLAPSED_COUNT)).map((option) => (
        <Chip
          key={option.key}
          label={`${'tag' in option ? nameOf(option.tag) : translate(option.labelKey)} ${option.count}`}
          selected={isSameSelection(selection, option.selection)}
          onPress={() => onChange(option.selection)}
        />
      ))}
      {options.length > COLLAPSED_COUNT && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={translate(
            isExpanded ? 'reviews.filters.showLess' : 'reviews.filters.showMore',
          )}
          hitSlop={Space.sm}
          onPress={() => setIsExpanded(!isExpanded)}
          style={{
            width: TOGGLE_SIZE,
            height: TOGGLE_SIZE,
            alignItems: 'center',
            justifyContent: 'center',
            borderWidth: 1,
            borderColor: theme.border,
            borderRadius: Radius.pill,
            backgroundColor: theme.surface,
          }}
        >
          <Icon
            name={isExpanded ? 'chevron-up' : 'chevron-down'}
            size="sm"
            color={theme.textSecondary}
          />
        </Pressable>
      )}
    </View>
  );
}
