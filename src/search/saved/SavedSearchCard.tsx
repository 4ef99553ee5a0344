import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { searchAreaLabel } from '@/data/location/search-area';
import { Card } from '@/ui/controls/Card';
import { Divider } from '@/ui/controls/Divider';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { ToggleField } from '@/ui/fields/ToggleField';
import { useTranslate } from '@/ui/i18n';
import { useWhileShown } from '@/ui/navigation';
import { Skeleton, SkeletonRows } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';
import { Layout, Space } from '@/ui/tokens';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { useTaxonomyPath } from '../labels';
import { useDeleteSavedSearch, useUpdateSavedSearch, type SavedSearchRow } from './data';
import {
  savedSearchArea,
  savedSearchFilters,
  savedSearchHrefParams,
  savedSearchSummary,
} from './model';

type SavedSearchCardProps = {
  row: SavedSearchRow;
  /** Runs a write; on the page a failure shows only in that the list is as before. */
  attempt: (write: () => Promise<unknown>) => Promise<unknown>;
};

export function SavedSearchCard({ row, attempt }: SavedSearchCardProps) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const router = useRouter();
  const whileShown = useWhileShown();
  const update = useUpdateSavedSearch();
  const removal = useDeleteSavedSearch();
  const oneAtATime = useOneAtATime();
  const filters = savedSearchFilters(row);
  const { label: taxonomyLabel } = useTaxonomyPath(filters);
  const summary = savedSearchSummary(
    { ...filters, taxonomyLabel, areaLabel: searchAreaLabel(savedSearchArea(row), '') },
    translate('search.saved.allListings'),
    language,
  );

  const open = () =>
    router.push({ pathname: '/search/results', params: savedSearchHrefParams(row) });

  return (
    <Card style={{ paddingHorizontal: Space.lg }}>
      <View style={Layout.row3}>
        <Pressable
          feedback="fade"
          accessibilityRole="button"
          accessibilityLabel={translate('search.saved.open', { label: row.label })}
          accessibilityHint={summary}
          onPress={() => whileShown(open)}
          style={[Layout.textColumnLoose, { paddingVertical: Space.lg, outlineOffset: -2 }]}
        >
          <Text rung="bodyStrong">{row.label}</Text>
          <Text rung="label" weight="plain" color="textSecondary" numberOfLines={3}>
            {summary}
          </Text>
        </Pressable>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={translate('search.saved.delete')}
          hitSlop={Space.sm}
          disabled={removal.isPending}
          onPress={() => oneAtATime(() => attempt(() => removal.mutateAsync(row.id)))}
          style={{ padding: Space.sm }}
        >
          <Icon name="trash-outline" size="sm" color={theme.textSecondary} />
        </Pressable>
      </View>
      <Divider />
      <ToggleField
        variant="bare"
        label={translate('search.saved.notifyLabel')}
        value={row.notify}
        onValueChange={(notify) => void attempt(() => update.mutateAsync({ id: row.id, notify }))}
      />
    </Card>
  );
}

export function SavedSearchSkeleton() {
  return (
    <SkeletonRows count={3} style={{ gap: Space.sm }}>
      <Card style={{ gap: Space.md, padding: Space.lg }}>
        <Skeleton width="55%" height={14} radius="pill" />
        <Skeleton width="80%" height={11} radius="pill" />
        <Skeleton height={44} radius="pill" />
      </Card>
    </SkeletonRows>
  );
}
