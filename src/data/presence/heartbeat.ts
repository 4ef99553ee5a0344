import { AppState } from 'react-native';

import { supabase } from '@/data/backend';
import { createOrder } from '@/data/in-order';

import { readClientId } from './client-id';

const HEARTBEAT_MS = 60_000;
const LONGEST_CALL_MS = 10_000;

// A leave that overtook the next heartbeat, or the other way round, would be wrong for a minute.
const inOrder = createOrder();
let clientId: string | undefined;

const report = (procedure: 'heartbeat_user_presence' | 'leave_user_presence') =>
  inOrder(async () => {
    clientId ??= readClientId();
    const call = new AbortController();
    const timer = setTimeout(() => call.abort(), LONGEST_CALL_MS);
    const { error } = await supabase
      .rpc(procedure, { p_client_id: clientId })
      .abortSignal(call.signal);
    clearTimeout(timer);
    if (error) throw error;
  });

/** Shows the person as offline on this device. */
export const leaveCurrentPresence = (): Promise<void> => report('leave_user_presence');

/** Shows the signed-in person as online while the app is in the foreground; the answer ends it. */
export function keepPresent(onBeat: () => void): () => void {
  let timer: ReturnType<typeof setInterval> | undefined;

  function beat() {
    // One that fails is made up for by the next.
    report('heartbeat_user_presence').catch(() => undefined);
    onBeat();
  }

  function start() {
    if (timer !== undefined || AppState.currentState !== 'active') return;
    beat();
    timer = setInterval(beat, HEARTBEAT_MS);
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
