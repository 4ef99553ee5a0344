import { Stack } from 'expo-router';
import { ScrollView } from 'react-native';

import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { Text } from '@/ui/controls/Text';
import { useBottomSafeInset } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { usePullToRefresh, usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { Layout, Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';

import { useSavedSearches } from './data';
import { SAVED_SEARCH_LIMIT } from './model';
import { SavedSearchCard, SavedSearchSkeleton } from './SavedSearchCard';

export function SavedSearchesScreen() {
  const { translate } = useTranslate();
  const userId = useUserId();
  return (
    <>
      <Stack.Screen options={{ title: translate('search.saved.title') }} />
      {userId === null ? <SignedOutView icon="bookmark-outline" /> : <SavedSearches />}
    </>
  );
}

function SavedSearches() {
  const { translate } = useTranslate();
  const bottomInset = useBottomSafeInset();
  const searches = useSavedSearches();
  const { attempt } = useFailure();
  const refreshControl = usePullToRefreshControl(
    usePullToRefresh(() => whileOnline(searches.refetch())),
  );

  function renderContent() {
    if (hasLoadFailed(searches)) {
      return (
        <LoadErrorState onRetry={() => void searches.refetch()} retrying={searches.isFetching} />
      );
    }
    if (!searches.data) return <SavedSearchSkeleton />;
    if (searches.data.length === 0) {
      return (
        <EmptyState
          icon="bookmark-outline"
          title={translate('search.saved.empty')}
          subtitle={translate('search.saved.emptyHint')}
        />
      );
    }
    return (
      <>
        {searches.data.map((row) => (
          <SavedSearchCard key={row.id} row={row} attempt={attempt} />
        ))}
        {searches.data.length >= SAVED_SEARCH_LIMIT && (
          <Text
            rung="label"
            weight="plain"
            color="textSecondary"
            style={{ paddingTop: Space.sm, textAlign: 'center' }}
          >
            {translate('search.saved.limitHint', { max: SAVED_SEARCH_LIMIT })}
          </Text>
        )}
      </>
    );
  }

  return (
    <ScrollView
      alwaysBounceVertical
      refreshControl={refreshControl}
      contentContainerStyle={[Layout.formPageGrow, { gap: Space.sm, paddingBottom: bottomInset }]}
    >
      {renderContent()}
    </ScrollView>
  );
}
