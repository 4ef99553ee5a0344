import { useQuery, type QueryKey, type UseQueryOptions } from '@tanstack/react-query';
import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Loader } from '@/ui/controls/Loader';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { hasLoadFailed } from './load-state';

export function RowsLoadError({ onRetry }: { onRetry?: () => void }) {
  const { translate } = useTranslate();
  return (
    <View style={{ alignItems: 'center', gap: Space.md, padding: Space.xl }}>
      <Text accessibilityRole="alert" color="textSecondary" style={{ textAlign: 'center' }}>
        {translate('common.loadErrorTitle')}
      </Text>
      {onRetry && (
        <Button
          variant="secondary"
          size="sm"
          icon="refresh"
          title={translate('common.retry')}
          onPress={onRetry}
        />
      )}
    </View>
  );
}

type MissingRowsProps<Rows, Key extends QueryKey> = {
  list: UseQueryOptions<Rows, Error, Rows, Key>;
};

/**
 * Stands in an open picker for rows that aren't there yet. It reads them itself: whoever opens a picker
 * whose list had failed gets it read anew.
 */
export function MissingRows<Rows, Key extends QueryKey>({ list }: MissingRowsProps<Rows, Key>) {
  const query = useQuery(list);
  if (query.data !== undefined) return null;
  return (
    <View style={{ minHeight: 120, alignItems: 'center', justifyContent: 'center' }}>
      {hasLoadFailed(query) ? <RowsLoadError onRetry={() => void query.refetch()} /> : <Loader />}
    </View>
  );
}
