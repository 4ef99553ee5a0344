import { focusManager, onlineManager } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';
import type { EventConsumer } from 'expo-router/react-navigation';
import { useEffect, useEffectEvent } from 'react';

import { FEED_STALE_MS } from '@/data/listings/feed';

import { isFeedBeingWritten } from '../feed-writes';
import type { ListingFeed } from './useEndlessFeed';

/** Whoever returns goes on where they were, unless the feed is older than this. */
const FORGOTTEN_MS = 30 * 60_000;
/** A later answer would find somebody reading. */
const PATIENCE_MS = 5000;

/**
 * A feed stays as it is while somebody looks at it. It is read anew only where that moves nothing under
 * a finger: at its top, when it is shown again, its tab is pressed or somebody returns after a while.
 * The answer does the same at any other time.
 */
export function useFreshTop(feed: ListingFeed, listKey: string, isAtTop: () => boolean) {
  const navigation = useNavigation<EventConsumer<{ tabPress: object; focus: object }>>();

  function renew(minAgeMs = FEED_STALE_MS) {
    if (!feed.isEnabled || isFeedBeingWritten() || !isAtTop()) return;
    const askedAt = Date.now();
    const isWelcome = () => isAtTop() && Date.now() - askedAt < PATIENCE_MS;
    feed.renew?.(minAgeMs, isWelcome).catch(() => undefined);
  }

  const look = useEffectEvent(renew);
  useEffect(() => look(), [feed.isEnabled, listKey]);
  useEffect(() => {
    const welcomeBack = (isBack: boolean) => isBack && look(FORGOTTEN_MS);
    const stops = [
      focusManager.subscribe(welcomeBack),
      // A device may wake before its network does.
      onlineManager.subscribe(welcomeBack),
      // Wide windows have no tabs, and the way back presses none.
      navigation.addListener('focus', () => welcomeBack(true)),
      navigation.addListener('tabPress', () => look()),
    ];
    return () => stops.forEach((stop) => stop());
  }, [navigation]);

  return () => renew();
}
