import { useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import type { Database } from '@/data/backend/database.types';
import { useUserId } from '@/data/session';
import Localisation from '@/ui/i18n';

import { showBanner } from '../banners/queue';
import { refreshNotifications } from '../mark-read';
import { decideBannerPresentation, notificationBannerRequest } from '../presentation';
import { fetchNotification } from '../record';
import { refreshAllSubjects, refreshSubject } from '../refresh-subject';
import { currentScreenContext } from '../screen-context';
import { keepConnectionFresh } from './fresh-connection';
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
    const isWanted = () => decideBannerPresentation(row, currentScreenContext(userId)) === 'banner';
    const record = isWanted() && (await fetchNotification(row.id).catch(() => null));
    // A late answer is neither for whoever has the device now nor for who has found the news meanwhile.
    if (!record || !isFollowing || !isWanted()) return;
    showBanner(notificationBannerRequest(record, Localisation.translate, userId));
  }

  const rows = { schema: 'public', table: 'notifications', filter: `user_id=eq.${userId}` };
  const close = keepChannel(
    `notifications:${userId}`,
    (channel) =>
      channel
        .on<NotificationRow>('postgres_changes', { ...rows, event: 'INSERT' }, ({ new: row }) => {
          refresh();
          if (!row.id) return;
          refreshSubject(cache, row);
          void announce(row);
        })
        .on('postgres_changes', { ...rows, event: 'UPDATE' }, refresh),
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
  useEffect(() => (userId ? keepConnectionFresh() : undefined), [userId]);
  useEffect(() => (userId ? followNotifications(cache, userId) : undefined), [cache, userId]);
}
