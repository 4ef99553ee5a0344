import { onlineManager } from '@tanstack/react-query';
import { AppState } from 'react-native';

import { supabase } from '@/data/backend';
import { createOrder } from '@/data/in-order';

const RENEWAL_MS = 5 * 60_000;
const RETRY_MS = 10_000;

const inOrder = createOrder();

async function disconnect() {
  await supabase.realtime.disconnect();
  // A connection that had died in silence leaves channels behind that would not join the next.
  for (const channel of supabase.getChannels()) {
    if (channel.state === 'joined' || channel.state === 'joining') channel.state = 'errored';
  }
}

async function reconnect() {
  // The service takes five seconds to refuse a join with an ended token, one after the other.
  await supabase.auth.getSession();
  await disconnect();
  await supabase.realtime.setAuth();
  if (supabase.getChannels().length > 0) supabase.realtime.connect();
}

/**
 * Lets the live feeds rest while nobody looks, and joins them anew on each return, where they catch
 * up. So it does now and then: after an outage the service forgets feeds that still count as joined.
 */
export function keepConnectionFresh(): () => void {
  let isWanted = true;
  let isResting = AppState.currentState === 'background';
  let timer = setTimeout(renew, RENEWAL_MS);

  function renew() {
    void inOrder(async () => {
      clearTimeout(timer);
      if (!isWanted) return;
      if (isResting) return disconnect();
      const wait = await reconnect().then(
        () => RENEWAL_MS,
        () => RETRY_MS,
      );
      if (isWanted) timer = setTimeout(renew, wait);
    });
  }

  const changes = AppState.addEventListener('change', (state) => {
    // A glance at the system's own panels makes an app inactive, and is no leave.
    if (state === 'inactive' || (state === 'background') === isResting) return;
    isResting = !isResting;
    renew();
  });
  const stopListening = onlineManager.subscribe((isOnline) => {
    if (isOnline) renew();
  });
  return () => {
    isWanted = false;
    clearTimeout(timer);
    changes.remove();
    stopListening();
  };
}
