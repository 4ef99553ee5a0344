import { Stack, useLocalSearchParams, useRouter } from 'expo-router';
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';

import { firstBySortOrder, profileName } from '@/data/format';
import { useMyListings } from '@/data/listings/detail';
import {
  hasCompleteListingCard,
  type Condition,
  type ListingStatus,
} from '@/data/listings/listing';
import { bumpAvailableAt, useBumpListing } from '@/data/listings/save';
import { formatCityLabel } from '@/data/location/city-names';
import { useProfile } from '@/data/profile-data';
import { useUserId } from '@/data/session';
import { ListingRowList } from '@/listing-cards/rows/ListingRowList';
import { useListState } from '@/listing-cards/useListState';
import { DeferredShareSheet } from '@/sharing/DeferredShareSheet';
import type { ShareSubject } from '@/sharing/share-subject';
import { SegmentedTabs } from '@/ui/controls/SegmentedTabs';
import { TabPager } from '@/ui/controls/TabPager';
import { useTranslate } from '@/ui/i18n';
import { useSetParams } from '@/ui/navigation';
import { showToast } from '@/ui/overlays/toasts';
import { EmptyState } from '@/ui/states/EmptyState';
import { MarketplaceIllustration } from '@/ui/states/illustrations/MarketplaceIllustration';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { Layout, Space } from '@/ui/tokens';
import { useAsOfNow } from '@/ui/useAsOfNow';

import { bumpFailureMessage } from './messages';

const TABS = ['active', 'sold'] as const;

type Tab = (typeof TABS)[number];
type Row = NonNullable<ReturnType<typeof useMyListings>['data']>[number];

const rowsOf = (tab: Tab, rows: Row[] = []) =>
  rows.filter(({ status }) => status !== 'draft' && (status === 'sold') === (tab === 'sold'));

export function MyListingsScreen() {
  const { translate } = useTranslate();
  const userId = useUserId();
  return (
    <>
      <Stack.Screen options={{ title: translate('myListings.title') }} />
      {userId ? <MyListings /> : <SignedOutView icon="pricetags-outline" />}
    </>
  );
}

function MyListings() {
  const { translate } = useTranslate();
  const setParams = useSetParams<{ tab: Tab }>();
  const tab: Tab = useLocalSearchParams().tab === 'sold' ? 'sold' : 'active';
  const position = useSharedValue(TABS.indexOf(tab));
  const rows = useMyListings().data;
  const profile = useProfile().data;
  const [subject, setSubject] = useState<ShareSubject | null>(null);
  const tabs = {
    value: tab,
    progress: position,
    onChange: (tab: Tab) => setParams({ tab }),
  };

  function share(row: Row) {
    if (!hasCompleteListingCard(row)) return;
    setSubject({
      kind: 'listing',
      id: row.id,
      title: row.title,
      priceMxn: row.price_mxn,
      poster: {
        originalPriceMxn: row.original_price_mxn,
        condition: row.condition as Condition | null,
        status: row.status as ListingStatus,
        createdAt: row.created_at,
        photoPath: firstBySortOrder(row.listing_photos)?.storage_path ?? null,
        avatarPath: profile?.avatar_url ?? null,
        cityLabel: formatCityLabel(profile?.cities),
        sellerName: profileName(profile),
      },
    });
  }

  return (
    <>
      <View style={[Layout.contentBand, { padding: Space.lg, paddingBottom: 0 }]}>
        <SegmentedTabs
          {...tabs}
          segments={TABS.map((value) => ({
            value,
            label: translate(`myListings.tabs.${value}`, { count: rowsOf(value, rows).length }),
          }))}
        />
      </View>
      <TabPager {...tabs} values={TABS}>
        {(page) => <TabRows tab={page} onShare={share} />}
      </TabPager>
      <DeferredShareSheet visible={!!subject} subject={subject} onClose={() => setSubject(null)} />
    </>
  );
}

function TabRows({ tab, onShare }: { tab: Tab; onShare: (row: Row) => void }) {
  const { translate } = useTranslate();
  const router = useRouter();
  const listings = useMyListings();
  const bump = useBumpListing();
  const bumping = useRef(new Set<string>());
  const isActiveTab = tab === 'active';
  const rows = rowsOf(tab, listings.data);
  const resting = useAsOfNow(() =>
    rows
      .filter((row) => bumpAvailableAt(row.bumped_at))
      .map(({ id }) => id)
      .join(),
  );
  const listState = useListState(
    listings,
    <EmptyState
      illustration={<MarketplaceIllustration />}
      title={translate(isActiveTab ? 'myListings.empty' : 'profile.emptySold')}
      actionLabel={isActiveTab ? translate('myListings.publishCta') : undefined}
      onActionPress={() => router.push('/listing/new')}
    />,
  );

  async function bumpUp(id: string) {
    // A double tap comes sooner than the button is switched off.
    if (bumping.current.has(id)) return;
    bumping.current.add(id);
    await bump.mutateAsync(id).then(
      () => showToast({ tone: 'success', title: translate('myListings.bumpSuccess') }),
      (error) => showToast({ tone: 'error', title: translate(bumpFailureMessage(error)) }),
    );
    bumping.current.delete(id);
  }

  return (
    <ListingRowList
      {...listState}
      variant="owned"
      items={rows}
      onShare={onShare}
      onBump={({ id, status }) =>
        status === 'active' && !resting.includes(id) ? () => void bumpUp(id) : undefined
      }
      bumpPendingId={bump.isPending ? bump.variables : undefined}
    />
  );
}
