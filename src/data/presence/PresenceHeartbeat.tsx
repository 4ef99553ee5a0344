import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { chatKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import { keepPresent } from './heartbeat';

export function PresenceHeartbeat() {
  const cache = useQueryClient();
  const userId = useUserId();
  useEffect(() => {
    if (!userId) return;
    // No feed tells of the chats that are read on another device.
    const unread = { queryKey: chatKeys.unreadCounts(userId) };
    return keepPresent(() => void cache.invalidateQueries(unread, { cancelRefetch: false }));
  }, [cache, userId]);
  return null;
}
