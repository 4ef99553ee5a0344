import { useQueryClient, type QueryClient, type QueryKey } from '@tanstack/react-query';
import { useEffect } from 'react';

import type { Database } from '@/data/backend/database.types';
import { chatKeys, listingKeys, offerKeys, saleKeys, transactionKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';
import Localisation from '@/ui/i18n';

import { showBanner } from '../banners/queue';
import { refreshNotifications } from '../mark-read';
import { notificationBannerRequest } from '../presentation';
import { fetchNotification } from '../record';
import { currentScreenContext, decideBannerPresentation } from '../screen-context';
import { keepChannel } from './keep-channel';

type NotificationRow = Database['public']['Tables']['notifications']['Row'];

const TRADE_KEYS: Record<string, QueryKey[] | undefined> = {
  offer_accepted: [offerKeys.acceptedAll, offerKeys.all, chatKeys.conversationsAll],
  listing_sold: [
    saleKeys.conversationsAll,
    offerKeys.acceptedAll,
    chatKeys.conversationsAll,
    transactionKeys.all,
  ],
};

function refreshTrade(cache: QueryClient, { type, conversation_id, listing_id }: NotificationRow) {
  const families = TRADE_KEYS[type];
  if (!families) return;
  const keys = [...families];
  if (conversation_id) keys.push(chatKeys.conversation(conversation_id));
  if (listing_id) keys.push(listingKeys.detail(listing_id));
  for (const queryKey of keys) void cache.invalidateQueries({ queryKey });
}

function followNotifications(cache: QueryClient, userId: string) {
  let isFollowing = true;
  const refresh = () => refreshNotifications(cache, userId);

  function catchUp() {
    refresh();
    for (const queryKey of new Set(Object.values(TRADE_KEYS).flat())) {
      void cache.invalidateQueries({ queryKey });
    }
  }

  async function announce(row: NotificationRow) {
    if (decideBannerPresentation(row, currentScreenContext(userId)) === 'suppress') return;
    const record = await fetchNotification(row.id).catch(() => null);
    // A late answer is not for whoever has the device now.
    if (!record || !isFollowing) return;
    showBanner(notificationBannerRequest(record, Localisation.translate, userId));
  }

  const close = keepChannel(
    `notifications:${userId}`,
    (channel) =>
      channel.on<NotificationRow>(
        'postgres_changes',
        { event: '*', schema: 'public', table: 'notifications', filter: `user_id=eq.${userId}` },
        (change) => {
          refresh();
          if (change.eventType !== 'INSERT' || !change.new.id) return;
          refreshTrade(cache, change.new);
          void announce(change.new);
        },
      ),
    catchUp,
  );
  return () => {
    isFollowing = false;
    close();
  };
}

/** Keeps the notifications and their count current, and raises a banner for each new one. */
export function useNotificationRealtime() {
  const cache = useQueryClient();
  const userId = useUserId();
  useEffect(() => (userId ? followNotifications(cache, userId) : undefined), [cache, userId]);
}
