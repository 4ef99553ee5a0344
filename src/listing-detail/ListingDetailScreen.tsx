import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';

import { useListing } from '@/data/listings/detail';
import { useFeedsWithoutSold } from '@/data/listings/feed-caches';
import { hasCompleteListing } from '@/data/listings/listing';
import { hasLoadFailed } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { useIsDesktop, useScreenStyle } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useScreenTitle } from '@/ui/navigation';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';

import { DetailSkeleton } from './DetailSkeleton';
import { ListingPage } from './ListingPage';
import { DesktopPageHeader, MobileTopBar } from './TopBars';
import { useRecordedVisit } from './useRecordedVisit';
import { useSurroundings } from './useSurroundings';

const CENTRED = { flex: 1, justifyContent: 'center' } as const;

export function ListingDetailScreen() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  return <ListingVisit key={id} id={id} />;
}

function ListingVisit({ id }: { id?: string }) {
  const { translate } = useTranslate();
  const screenStyle = useScreenStyle();
  const TopBar = useIsDesktop() ? DesktopPageHeader : MobileTopBar;
  const viewerId = useUserId();
  const detail = useListing(id);
  const { data } = detail;
  // Its seller can still read it, but there is nothing left to do with it.
  const isDeleted = data?.status === 'deleted' && data.seller_id === viewerId;
  const listing = data && !isDeleted && hasCompleteListing(data) ? data : undefined;
  const surroundings = useSurroundings(id, data?.seller_id);
  const [isSharing, setIsSharing] = useState(false);
  useRecordedVisit(id, data?.seller_id);
  useFeedsWithoutSold(id, data && data.status);
  const otherTitle = data === undefined ? 'common.loadErrorTitle' : 'listing.detail.gone';
  useScreenTitle(listing?.title ?? translate(detail.isPending ? 'common.loading' : otherTitle));

  function body() {
    if (listing) {
      return (
        <ListingPage
          listing={listing}
          surroundings={surroundings}
          isSharing={isSharing}
          onShareClose={() => setIsSharing(false)}
        />
      );
    }
    if (data?.status === 'draft' && data.seller_id === viewerId) {
      // The cache may still hold the draft of a listing that has just been posted.
      if (detail.isFetching) return <DetailSkeleton />;
      return <Redirect href={`/listing/${data.id}/edit`} />;
    }
    if (data !== undefined || !id) return <Unavailable />;
    // The cache forgets a failure as soon as it tries again; the page tells of it until a read succeeds.
    if (!hasLoadFailed(detail) && !detail.isFetchedAfterMount) return <DetailSkeleton />;
    return (
      <View style={CENTRED}>
        <LoadErrorState onRetry={() => void detail.refetch()} retrying={detail.isFetching} />
      </View>
    );
  }

  return (
    <View style={screenStyle}>
      <TopBar onShare={() => setIsSharing(listing !== undefined)} />
      {body()}
    </View>
  );
}

function Unavailable() {
  const router = useRouter();
  const { translate } = useTranslate();
  return (
    <View style={CENTRED}>
      <EmptyState
        icon="alert-circle-outline"
        title={translate('listing.detail.gone')}
        subtitle={translate('listing.detail.goneHint')}
        actionLabel={translate('notFound.goHome')}
        onActionPress={() => router.replace('/')}
      />
    </View>
  );
}
