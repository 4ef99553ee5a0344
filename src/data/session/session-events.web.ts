import { supabase } from '@/data/backend';

import type { SessionListener } from './session-events';

/** Whether this tab's next request would go out as this person. */
function isStored(userId: string | undefined): boolean {
  try {
    // Where the browser's storage is full or forbidden, the client keeps the session to itself.
    if (supabase.auth['storage'] !== localStorage) return true;
    const stored = localStorage.getItem(supabase.auth['storageKey']);
    return JSON.parse(stored ?? 'null')?.user?.id === userId;
  } catch {
    return true;
  }
}

/**
 * The news of a sign-out in another tab often arrives before this tab's storage has changed. It waits
 * for that here: screens that read anew at once would read as the person who has just left.
 */
export function onSessionEvent(listener: SessionListener): () => void {
  let waiting: Parameters<SessionListener> | undefined;

  function handOver() {
    if (!waiting) return;
    const [event, session] = waiting;
    if (!isStored(session?.user.id)) return;
    waiting = undefined;
    listener(event, session);
  }

  window.addEventListener('storage', handOver);
  const { data } = supabase.auth.onAuthStateChange((event, session) => {
    if (event === 'INITIAL_SESSION') return;
    waiting = [event, session];
    handOver();
  });
  return () => {
    window.removeEventListener('storage', handOver);
    data.subscription.unsubscribe();
  };
}
