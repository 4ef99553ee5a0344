import type { ReactNode } from 'react';

import { ListingGrid } from '@/listing-cards/grid/ListingGrid';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { NoResultsIllustration } from '@/ui/states/illustrations/NoResultsIllustration';

import { hasActiveSearchFilters } from '../filters';
import type { Search } from './useSearch';

type ResultsGridProps = { search: Search; header?: ReactNode; availableWidth?: number };

export function ResultsGrid({ search, ...layout }: ResultsGridProps) {
  const { results, isByPhoto, filters, dispatch } = search;
  const { translate } = useTranslate();

  return (
    <ListingGrid
      {...layout}
      queryResult={results}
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
