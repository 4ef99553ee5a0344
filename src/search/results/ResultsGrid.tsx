import { useEffect, useRef, type ReactNode } from 'react';

import { ListingGrid, type ListingGridHandle } from '@/listing-cards/grid/ListingGrid';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { NoResultsIllustration } from '@/ui/states/illustrations/NoResultsIllustration';

import { hasActiveSearchFilters } from '../filters';
import type { Search } from './useSearch';

type ResultsGridProps = { search: Search; header?: ReactNode; availableWidth?: number };

export function ResultsGrid({ search, ...layout }: ResultsGridProps) {
  const { results, requestKey, isByPhoto, filters, dispatch } = search;
  const { translate } = useTranslate();
  const grid = useRef<ListingGridHandle>(null);

  // Other filters or another order begin with their best match, not in the middle of the list.
  const shownKey = useRef(requestKey);
  useEffect(() => {
    if (shownKey.current !== requestKey) grid.current?.scrollToTop();
    shownKey.current = requestKey;
  }, [requestKey]);

  return (
    <ListingGrid
      {...layout}
      ref={grid}
      queryResult={results}
      listKey="search-results"
      sellerByline="city"
      emptyComponent={
        <EmptyState
          illustration={<NoResultsIllustration />}
          title={translate(isByPhoto ? 'search.photoEmpty' : 'search.empty')}
          subtitle={translate(isByPhoto ? 'search.photoEmptyHint' : 'search.emptyHint')}
          actionLabel={
            hasActiveSearchFilters(filters) ? translate('search.clearFilters') : undefined
          }
          onActionPress={() => dispatch({ type: 'clearAll' })}
        />
      }
    />
  );
}
