import { useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import type { Database } from '@/data/backend/database.types';
import { useUserId } from '@/data/session';
import Localisation from '@/ui/i18n';

import { showBanner } from '../banners/queue';
import { refreshNotifications } from '../mark-read';
import { notificationBannerRequest } from '../presentation';
import { fetchNotification } from '../record';
import { refreshAllSubjects, refreshSubject } from '../refresh-subject';
import { currentScreenContext, decideBannerPresentation } from '../screen-context';
import { keepChannel } from './keep-channel';

type NotificationRow = Database['public']['Tables']['notifications']['Row'];

function followNotifications(cache: QueryClient, userId: string) {
  let isFollowing = true;
  const refresh = () => refreshNotifications(cache, userId);

  function catchUp() {
    refresh();
    refreshAllSubjects(cache);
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
          refreshSubject(cache, change.new);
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
