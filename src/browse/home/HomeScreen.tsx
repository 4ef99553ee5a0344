import { useIsFocused, useRouter, useScrollToTop } from 'expo-router';
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';

import { whileOnline } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { useCategories } from '@/data/taxonomy';
import { ListingGrid, type ListingGridHandle } from '@/listing-cards/grid/ListingGrid';
import { useUnreadNotificationCount } from '@/notifications/data';
import { useImageSearchLauncher } from '@/search/useImageSearchLauncher';
import { BrandWordmark } from '@/ui/controls/BrandWordmark';
import { IconButton } from '@/ui/controls/IconButton';
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs';
import { useIsDesktop, useScreenStyle } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { DesktopHeader } from '@/ui/ScreenShell';
import { Space } from '@/ui/tokens';

import { useSavedFirstPage } from '../recommendations/home-feed';
import { useHomeSnapshot } from '../recommendations/home-snapshot';
import { CategoryRail } from './CategoryRail';
import { HomeEmptyState } from './HomeEmptyState';
import { HomeHero } from './HomeHero';
import { HomeSearch } from './HomeSearch';
import { HOME_TOP_BAR_ESTIMATE, HomeTopBar } from './HomeTopBar';
import { HOME_TABS, useHomeFeeds, type HomeTab } from './useHomeFeeds';
import { useTabFade } from './useTabFade';

/** A distance tells something only about what is near. */
const DISTANCE_CUTOFF_M = 10_000;

export function HomeScreen() {
  const { translate } = useTranslate();
  const router = useRouter();
  const screenStyle = useScreenStyle();
  const isDesktop = useIsDesktop();
  const isFocused = useIsFocused();
  const isGuest = useUserId() === null;
  const { isHydrated } = useHomeSnapshot();
  const { data: unreadCount, refetch: recount } = useUnreadNotificationCount();
  const { data: categories } = useCategories({ enabled: isFocused && isHydrated });
  const photoSearch = useImageSearchLauncher();

  const { selectedTab, displayedTab, contentOpacity, selectTab } = useTabFade<HomeTab>('forYou');
  const { feeds, personal } = useHomeFeeds(displayedTab);
  const feed = feeds[displayedTab];
  useSavedFirstPage(personal, categories);

  const grid = useRef<ListingGridHandle>(null);
  useScrollToTop(grid);
  const scrollOffset = useSharedValue(0);
  const [topBarHeight, setTopBarHeight] = useState(HOME_TOP_BAR_ESTIMATE);

  function changeTab(tab: HomeTab) {
    const next = feeds[tab];
    const isReady = next.data || next.isError || (tab === 'following' && isGuest);
    selectTab(tab, isReady ? undefined : () => whileOnline(next.refetch()));
  }

  return (
    <View style={screenStyle}>
      <DesktopHeader />
      {!isDesktop && (
        <HomeTopBar
          scrollOffset={scrollOffset}
          onHeight={setTopBarHeight}
          brand={
            <>
              <BrandWordmark size={20} />
              <IconButton
                icon="notifications-outline"
                accessibilityLabel={translate('notifications.title')}
                badgeCount={unreadCount}
                style={{ marginRight: -Space.sm }}
                onPress={() => router.push('/notifications')}
              />
            </>
          }
          search={
            <HomeSearch onCameraPress={photoSearch.start} isCameraBusy={photoSearch.pending} />
          }
        />
      )}
      <ListingGrid
        ref={grid}
        queryResult={feed}
        listKey={displayedTab}
        showLocation={false}
        distanceBadgeCutoffM={DISTANCE_CUTOFF_M}
        contentOpacity={contentOpacity}
        scrollOffset={scrollOffset}
        refreshOffset={isDesktop ? undefined : topBarHeight}
        onRefresh={() => Promise.all([feed.refetch(), isGuest || recount()])}
        emptyComponent={<HomeEmptyState tab={displayedTab} />}
        header={
          <View style={{ gap: Space.sm, paddingBottom: Space.sm }}>
            {isDesktop ? <HomeHero /> : <View style={{ height: topBarHeight }} />}
            <CategoryRail categories={categories} />
            <UnderlineTabs
              segments={HOME_TABS.map((value) => ({
                value,
                label: translate(`home.tabs.${value}`),
              }))}
              value={selectedTab}
              onChange={changeTab}
            />
          </View>
        }
      />
      {photoSearch.surface}
    </View>
  );
}
