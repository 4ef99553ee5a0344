import { useIsFocused, useScrollToTop } from 'expo-router';
import { useRef, useState } from 'react';

import { useSearchListings } from '@/data/listings/search';
import { RADIUS_OPTIONS_KM, useActiveLocation } from '@/data/location/active-location';
import { useCategories } from '@/data/taxonomy';
import { ListingGrid, type ListingGridHandle } from '@/listing-cards/grid/ListingGrid';
import { useTranslate } from '@/ui/i18n';
import { ScreenShell } from '@/ui/ScreenShell';
import { EmptyState } from '@/ui/states/EmptyState';

import { NearbyHeader } from './NearbyHeader';

function NothingNearby() {
  const { translate } = useTranslate();
  const { nearbyRadiusKm: km, setNearbyRadiusKm } = useActiveLocation();
  const widerKm = RADIUS_OPTIONS_KM.find((option) => option > km);
  return (
    <EmptyState
      icon="location-outline"
      title={translate('nearby.empty', { km })}
      subtitle={translate('nearby.emptyHint')}
      actionLabel={widerKm && translate('nearby.widenTo', { km: widerKm })}
      onActionPress={widerKm && (() => setNearbyRadiusKm(widerKm))}
    />
  );
}

/** What is for sale around the active place, the nearest first. */
export function NearbyScreen() {
  const isFocused = useIsFocused();
  const { nearbyRadiusKm: radiusKm } = useActiveLocation();
  const [categoryId, setCategoryId] = useState<number | null>(null);
  const { data: categories } = useCategories({ enabled: isFocused });
  const feed = useSearchListings(
    { sort: 'distance', categoryId, radiusKm },
    { enabled: isFocused },
  );
  // The cards of the choice before bridge a short wait, but not one for the network to come back.
  const isOutdated = feed.isPlaceholderData && feed.isPaused;
  const grid = useRef<ListingGridHandle>(null);
  useScrollToTop(grid);

  return (
    <ScreenShell>
      <ListingGrid
        ref={grid}
        queryResult={isOutdated ? { ...feed, data: undefined } : feed}
        emptyComponent={<NothingNearby />}
        header={
          <NearbyHeader
            categories={categories}
            categoryId={categoryId}
            onCategoryChange={setCategoryId}
          />
        }
      />
    </ScreenShell>
  );
}
