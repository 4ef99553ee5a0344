import { useSegments } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';

import { useAuth } from '@/data/session';
import { useGoBack } from '@/ui/navigation';

import { useCloseAuth } from './close-auth';

const FOR_MEMBERS_TOO = ['reset-password', 'invalid-link'];

/**
 * Closes the auth screens also when their work was finished elsewhere: in the tab of a mailed link.
 * A member whom the browser's Back leads to one of them goes on to what lies before it.
 */
export function useCloseWhenSignedIn() {
  const closeAuth = useCloseAuth();
  const goBack = useGoBack('/(tabs)/profile');
  const [group, screen = ''] = useSegments() as string[];
  const { session, isLoading, isRecovering } = useAuth();
  const isDone =
    session !== null && session.user.user_metadata.pending_signup !== true && !isRecovering;
  const wasUnderWay = useRef(false);
  const latestScreen = useRef('');

  const giveWay = useEffectEvent(() => {
    if (wasUnderWay.current) return closeAuth();
    // Both lead members from a dead link to a new one.
    const isWanted = [screen, latestScreen.current].some((each) => FOR_MEMBERS_TOO.includes(each));
    if (group === '(auth)' && !isWanted) goBack();
  });
  useEffect(() => {
    if (isLoading) return;
    if (isDone) giveWay();
    wasUnderWay.current = !isDone;
    latestScreen.current = screen;
  }, [isDone, isLoading, screen]);
}
