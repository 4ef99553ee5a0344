import { LegendList, type LegendListRef } from '@legendapp/list/react-native';
import { useEffect, useRef, useState } from 'react';
import { View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';

import type { Message } from '@/data/conversations/records';
import { IconButton } from '@/ui/controls/IconButton';
import { Loader } from '@/ui/controls/Loader';
import { useReduceMotion } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { Control, Motion, Space } from '@/ui/tokens';

import { HIDE_KEYBOARD_ON_DRAG } from '../keyboard-on-drag';
import { buildThreadItems, type ThreadItem } from './thread-items';
import { RowContext, ThreadRow, type RowInputs } from './ThreadRow';

const JUMP_DISTANCE = 400;
const GLIDE_DISTANCE = 3000;
const MIN_HEIGHT = 120;
const APPEAR = FadeIn.duration(Motion.quick);
const VANISH = FadeOut.duration(Motion.quick);

// The topmost day divider moves up when an older page of the same day comes in.
const HOLD_MESSAGES = {
  data: true,
  size: true,
  shouldRestorePosition: ({ kind }: ThreadItem) => kind === 'message',
};

const keyOf = ({ key }: ThreadItem) => key;
const typeOf = (item: ThreadItem) => (item.kind === 'message' ? item.message.kind : item.kind);
const renderItem = ({ item }: { item: ThreadItem }) => <ThreadRow item={item} />;

type MessageListProps = {
  /** The newest first. */
  messages: Message[];
  soldAt?: string | null;
  isLoadingOlder: boolean;
  onLoadOlder: () => void;
  rows: RowInputs;
};

export function MessageList({
  messages,
  soldAt,
  isLoadingOlder,
  onLoadOlder,
  rows,
}: MessageListProps) {
  const { translate } = useTranslate();
  const animated = !useReduceMotion();
  const list = useRef<LegendListRef>(null);
  const [visit] = useState(() => ({ mountedAt: Date.now(), seen: new Set<string>() }));
  const [showJumpToLatest, setShowJumpToLatest] = useState(false);
  const items = buildThreadItems(messages, soldAt);

  // Whoever sends something wants to see it; what others send moves nobody who is reading further up.
  const sendingId = messages[0]?.localStatus === 'pending' ? messages[0].id : null;
  const followedIds = useRef(new Set<string>());
  useEffect(() => {
    if (!sendingId || followedIds.current.has(sendingId)) return;
    for (const { id, localStatus } of messages) if (localStatus) followedIds.current.add(id);
    void list.current?.scrollToEnd({ animated: false });
  }, [sendingId, messages]);

  // Put away while a tablet was turned, the list has lost its place: it opens at the end again.
  const wasShown = useRef(false);
  useEffect(() => {
    if (wasShown.current) void list.current?.scrollToEnd({ animated: false });
    wasShown.current = true;
  }, []);

  // New messages take the end away from a reader without any scrolling.
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      const { isFollowingEnd = true, distanceFromEnd = 0 } = list.current?.getState() ?? {};
      if (!isFollowingEnd && distanceFromEnd > JUMP_DISTANCE) setShowJumpToLatest(true);
    });
    return () => cancelAnimationFrame(frame);
  }, [messages]);

  function jumpToLatest() {
    const { distanceFromEnd = 0 } = list.current?.getState() ?? {};
    // On a long way, rows that are first drawn in passing would move the end, and a glide miss it.
    const isNear = distanceFromEnd < GLIDE_DISTANCE;
    void list.current?.scrollToEnd({ animated: animated && isNear });
  }

  function handleScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    const { contentSize, contentOffset, layoutMeasurement } = nativeEvent;
    const fromEnd = contentSize.height - contentOffset.y - layoutMeasurement.height;
    setShowJumpToLatest(fromEnd > JUMP_DISTANCE);
  }

  if (items.length === 0) {
    return (
      <EmptyState
        icon="chatbubble-ellipses-outline"
        title={translate('chats.threadEmpty')}
        subtitle={translate('chats.threadEmptyHint')}
      />
    );
  }

  return (
    <View testID="message-list" style={{ flex: 1, minHeight: MIN_HEIGHT }}>
      <RowContext value={{ ...rows, ...visit }}>
        <LegendList
          {...HIDE_KEYBOARD_ON_DRAG}
          ref={list}
          data={items}
          keyExtractor={keyOf}
          getItemType={typeOf}
          renderItem={renderItem}
          recycleItems={false}
          estimatedItemSize={64}
          initialScrollAtEnd
          alignItemsAtEnd
          maintainScrollAtEnd
          maintainVisibleContentPosition={HOLD_MESSAGES}
          onStartReached={onLoadOlder}
          onStartReachedThreshold={0.25}
          onScroll={handleScroll}
          scrollEventThrottle={100}
          ListHeaderComponent={
            <View style={{ height: Control.sm, alignItems: 'center', justifyContent: 'center' }}>
              {isLoadingOlder && <Loader size={20} />}
            </View>
          }
          style={{ flex: 1 }}
        />
      </RowContext>
      {showJumpToLatest && (
        <Animated.View
          entering={APPEAR}
          exiting={VANISH}
          style={{ position: 'absolute', right: Space.lg, bottom: Space.sm }}
        >
          <IconButton
            floating
            icon="chevron-down"
            accessibilityLabel={translate('chats.jumpToLatest')}
            onPress={jumpToLatest}
          />
        </Animated.View>
      )}
    </View>
  );
}
