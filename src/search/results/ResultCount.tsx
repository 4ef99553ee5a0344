import { View } from 'react-native';

import { searchTotal } from '@/data/listings/search';
import { hasLoadFailed } from '@/data/load-state';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';

import type { Search } from './useSearch';

export function ResultCount({ results, query }: Pick<Search, 'results' | 'query'>) {
  const { translate } = useTranslate();
  const hasFailed = hasLoadFailed(results);
  const pages = results.data?.pages;

  return (
    <View style={{ flexGrow: 1, flexBasis: 120, minWidth: 0 }}>
      {pages || hasFailed ? (
        <Text role="status" rung="headline" serif numberOfLines={2}>
          {translate('search.results', { count: searchTotal(pages ?? []) })}
          {query !== '' && (
            <Text rung="headline" weight="semibold" color="textSecondary" serif>
              {` ${translate('search.resultsFor', { query })}`}
            </Text>
          )}
        </Text>
      ) : (
        <SkeletonGroup>
          <Skeleton width={90} height={12} radius="pill" />
        </SkeletonGroup>
      )}
    </View>
  );
}
