import { useEffect, useEffectEvent, useRef } from 'react';

import { useAuth } from '@/data/session';

import { useCloseAuth } from './close-auth';

/** Closes the auth screens also when their work was finished elsewhere: in the tab of a mailed link. */
export function useCloseWhenSignedIn() {
  const closeAuth = useCloseAuth();
  const { session, isLoading, isRecovering } = useAuth();
  const isDone =
    session !== null && session.user.user_metadata.pending_signup !== true && !isRecovering;
  const wasUnderWay = useRef(false);
  const close = useEffectEvent(closeAuth);

  useEffect(() => {
    if (isLoading) return;
    if (isDone && wasUnderWay.current) close();
    wasUnderWay.current = !isDone;
  }, [isDone, isLoading]);
}
