import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { useIsFocused, useScrollToTop } from 'expo-router';
import { useRef } from 'react';

import { useConversations } from '@/data/conversations/conversations';
import { otherParty, type ConversationListRow } from '@/data/conversations/records';
import { useConversationUnreadCounts } from '@/data/conversations/unread-counts';
import { hasLoadFailed, whileOnline } from '@/data/load-state';
import { isPresenceOnline, useUserPresence } from '@/data/presence';
import { useTabBarInset } from '@/ui/device';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { usePullToRefresh, usePullToRefreshControl } from '@/ui/states/pull-to-refresh';
import { useScrollMemory } from '@/ui/useScrollMemory';

import { HIDE_KEYBOARD_ON_DRAG } from '../keyboard-on-drag';
import { ConversationListSkeleton, ConversationRow } from './ConversationRow';
import { filterConversations, isUnreadFor, type ChatFilter } from './filters';
import { NoConversations } from './NoConversations';

// A chat that moves to the top must come into view there, not be held above it.
const FROM_THE_TOP = { disabled: true };

type ConversationListProps = {
  userId: string;
  filter: ChatFilter;
  query: string;
  selectedId: string | null;
  backdrop: string;
  onOpen: (conversationId: string) => void;
  onShowAll: () => void;
};

export function ConversationList({
  userId,
  filter,
  query,
  selectedId,
  backdrop,
  onOpen,
  onShowAll,
}: ConversationListProps) {
  const whileFocused = { enabled: useIsFocused() };
  const paddingBottom = useTabBarInset();
  const conversations = useConversations(whileFocused);
  const counts = useConversationUnreadCounts(whileFocused);
  const otherIds = (conversations.data ?? []).map((each) => otherParty(each, userId).id);
  const { presenceByUserId, now } = useUserPresence(otherIds, whileFocused);
  const refreshControl = usePullToRefreshControl(
    usePullToRefresh(() => whileOnline(Promise.all([conversations.refetch(), counts.refetch()]))),
  );
  const list = useRef<FlashListRef<ConversationListRow>>(null);
  // A browser forgets how far a list was scrolled that another screen covers.
  const memory = useScrollMemory(list, `${userId} ${filter} ${query}`);
  useScrollToTop(list);

  const hasFailed = hasLoadFailed(conversations);
  if (!conversations.data && !hasFailed) return <ConversationListSkeleton />;

  const shown = filterConversations(conversations.data, { userId, filter, query });
  const empty = hasFailed ? (
    <LoadErrorState
      retrying={conversations.isFetching}
      onRetry={() => void conversations.refetch()}
    />
  ) : (
    <NoConversations
      isSearching={query.trim() !== ''}
      isFiltering={otherIds.length > 0}
      onShowAll={onShowAll}
    />
  );

  return (
    <FlashList
      {...HIDE_KEYBOARD_ON_DRAG}
      ref={list}
      data={shown}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <ConversationRow
          conversation={item}
          userId={userId}
          unreadCount={counts.data?.[item.id] ?? Number(isUnreadFor(item, userId))}
          online={isPresenceOnline(presenceByUserId[otherParty(item, userId).id], now)}
          selected={item.id === selectedId}
          backdrop={backdrop}
          onPress={onOpen}
        />
      )}
      ListEmptyComponent={empty}
      refreshControl={refreshControl}
      onScroll={({ nativeEvent }) => memory.noteOffset(Math.max(0, nativeEvent.contentOffset.y))}
      onScrollBeginDrag={memory.stopRestoring}
      maintainVisibleContentPosition={FROM_THE_TOP}
      contentContainerStyle={{ flexGrow: 1, paddingBottom }}
    />
  );
}
