import type { AuthChangeEvent, Session } from '@supabase/supabase-js';

import { supabase } from '@/data/backend';
import { readStoredSession } from '@/data/backend/keep-members';
import { clearQueryCache } from '@/data/query-client';
import { whenIdle } from '@/data/when-idle';

import { forgetRecovery, recoveringSessionId, rememberRecovery, sessionIdOf } from './recovery';
import { onSessionEvent } from './session-events';

export type SessionState = {
  session: Session | null;
  isLoading: boolean;
  /** The person came by a recovery link and has not chosen a new password yet. */
  isRecovering: boolean;
};

type Screen = '/(auth)/nickname' | '/(auth)/reset-password';

async function retryFailedDeletions() {
  const { flushPendingMediaCleanup } = await import('@/data/media/delete');
  await flushPendingMediaCleanup();
}

/** Publishes the stored session and every change of it; the answer ends that. */
export function followSession(
  publish: (state: SessionState) => void,
  openScreen: (screen: Screen) => void,
): () => void {
  let userId: string | null | undefined;
  let isRecovering = false;
  let latest: Session | null = null;
  let recoveredBeforeStart: string | undefined;
  let nicknameOpenedFor: string | null = null;
  let cancelCleanup: (() => void) | undefined;

  function tell() {
    if (recoveredBeforeStart && recoveredBeforeStart === sessionIdOf(latest)) isRecovering = true;
    publish({ session: latest, isLoading: false, isRecovering });
  }

  void recoveringSessionId().then((sessionId) => {
    recoveredBeforeStart = sessionId;
    if (sessionId && userId !== undefined) tell();
  });

  // Called inside the client's own event: it may not wait for another call to the client.
  function apply(session: Session | null, event?: AuthChangeEvent) {
    const nextId = session?.user.id ?? null;
    if (userId !== undefined && nextId !== userId) clearQueryCache();
    if (nextId !== userId) isRecovering = false;
    if (event === 'USER_UPDATED' || event === 'SIGNED_OUT') {
      isRecovering = false;
      recoveredBeforeStart = undefined;
      forgetRecovery();
    }
    if (event === 'PASSWORD_RECOVERY') {
      isRecovering = true;
      rememberRecovery(session);
    }
    userId = nextId;
    latest = session;
    tell();

    if (!session) {
      nicknameOpenedFor = null;
      return;
    }
    cancelCleanup?.();
    cancelCleanup = whenIdle(() => void retryFailedDeletions().catch(() => undefined));
    if (session.user.user_metadata.pending_signup === true && nicknameOpenedFor !== nextId) {
      nicknameOpenedFor = nextId;
      openScreen('/(auth)/nickname');
    }
  }

  const applyStored = (session: Session | null) => {
    if (userId === undefined) apply(session);
  };
  readStoredSession(supabase.auth).then(applyStored, () => applyStored(null));

  const stopListening = onSessionEvent((event, session) => {
    apply(session, event);
    if (event === 'PASSWORD_RECOVERY') openScreen('/(auth)/reset-password');
  });

  return () => {
    cancelCleanup?.();
    stopListening();
  };
}
