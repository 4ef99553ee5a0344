import { useEffect } from 'react';

import { totalUnread, useConversationUnreadCounts } from '@/data/conversations/unread-counts';

import { useUnreadNotificationCount } from '../data';
import { loadPushService } from './service';

/** Writes all that is unread onto the app's icon. */
export function useNotificationBadgeSync() {
  const { data: notifications = 0 } = useUnreadNotificationCount();
  const total = notifications + totalUnread(useConversationUnreadCounts().data);

  useEffect(() => {
    loadPushService()
      .then((service) => service.setBadgeCountAsync(total))
      .catch(() => {});
  }, [total]);
}
