import { AppState } from 'react-native';

import { supabase } from '@/data/backend';

import { readClientId } from './client-id';

const HEARTBEAT_MS = 60_000;

let clientId: string | undefined;
const ownClient = () => ({ p_client_id: (clientId ??= readClientId()) });

async function beat() {
  // One that fails is made up for by the next.
  await supabase.rpc('heartbeat_user_presence', ownClient());
}

/** Shows the person as offline on this device. */
export async function leaveCurrentPresence(): Promise<void> {
  const { error } = await supabase.rpc('leave_user_presence', ownClient());
  if (error) throw error;
}

/** Shows the signed-in person as online while the app is in the foreground; the answer ends it. */
export function keepPresent(): () => void {
  let timer: ReturnType<typeof setInterval> | undefined;

  function start() {
    if (timer !== undefined || AppState.currentState !== 'active') return;
    void beat();
    timer = setInterval(() => void beat(), HEARTBEAT_MS);
  }
  function pause() {
    if (timer === undefined) return;
    clearInterval(timer);
    timer = undefined;
    leaveCurrentPresence().catch(() => undefined);
  }

  const changes = AppState.addEventListener('change', (state) =>
    state === 'active' ? start() : pause(),
  );
  start();
  return () => {
    changes.remove();
    pause();
  };
}
