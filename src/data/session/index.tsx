import { isAuthRetryableFetchError } from '@supabase/supabase-js';
import * as Linking from 'expo-linking';
import { router, useNavigationContainerRef, type Href } from 'expo-router';
import { createContext, use, useEffect, useState, type ReactNode } from 'react';

import { supabase } from '@/data/backend';
import { readStoredSession } from '@/data/backend/keep-members';
import { refetchForgottenQueries } from '@/data/query-client';

import { createSessionFromUrl } from './callback';
import { followSession, type SessionState } from './follow-session';
import { getLaunchLink, rememberUsedLink } from './launch-link';
import { purposeOfDeadLink } from './mailed-links';
import { useEndedSession } from './useEndedSession';

const UNRESOLVED: SessionState = { session: null, isLoading: true, isRecovering: false };
const SessionContext = createContext(UNRESOLVED);

export const useAuth = () => use(SessionContext);

export const useUserId = () => useAuth().session?.user.id ?? null;

type Navigation = ReturnType<typeof useNavigationContainerRef>;

/** Opens the screen at once, or as soon as the root stack is there to hold it. */
function pushWhenMounted(navigation: Navigation, screen: Href) {
  const isMounted = () =>
    navigation.isReady() && navigation.getRootState()?.routes[0]?.state !== undefined;
  function push() {
    // After a reload the address has opened it already.
    const shown = navigation.getCurrentRoute() as { name: string } | undefined;
    if (screen !== `/(auth)/${shown?.name}`) router.push(screen);
  }
  if (isMounted()) return push();
  const stop = navigation.addListener('state', () => {
    if (!isMounted()) return;
    stop();
    push();
  });
}

export function AuthProvider({ children }: { children: ReactNode }) {
  const [state, setState] = useState(UNRESOLVED);
  const navigation = useNavigationContainerRef();

  useEffect(
    () => followSession(setState, (screen) => pushWhenMounted(navigation, screen as Href)),
    [navigation],
  );

  useEffect(refetchForgottenQueries, [state]);

  useEffect(() => {
    async function signInFrom(url: string) {
      try {
        if (await createSessionFromUrl(url)) rememberUsedLink(url);
      } catch (failure) {
        // After a lost network the next start tries again.
        if (!isAuthRetryableFetchError(failure)) rememberUsedLink(url);
        const isSignedIn = (await readStoredSession(supabase.auth)) !== null;
        const purpose = purposeOfDeadLink(url, failure, isSignedIn);
        if (purpose) pushWhenMounted(navigation, `/(auth)/invalid-link?purpose=${purpose}`);
      }
    }
    const links = Linking.addEventListener('url', ({ url }) => void signInFrom(url));
    getLaunchLink().then(
      (url) => (url ? signInFrom(url) : undefined),
      () => undefined,
    );
    return () => links.remove();
  }, [navigation]);

  useEndedSession();

  return <SessionContext value={state}>{children}</SessionContext>;
}
