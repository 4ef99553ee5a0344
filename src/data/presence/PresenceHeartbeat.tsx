import { useEffect } from 'react';

import { useUserId } from '@/data/session';

import { keepPresent } from './heartbeat';

export function PresenceHeartbeat() {
  const userId = useUserId();
  useEffect(() => (userId ? keepPresent() : undefined), [userId]);
  return null;
}
