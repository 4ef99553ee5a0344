import type { RealtimeChannel } from '@supabase/supabase-js';

import { supabase } from '@/data/backend';
import { createOrder } from '@/data/in-order';

const REOPEN_MS = 3000;

// Until a channel is quite gone, the client hands it out again under its name, deaf to new listeners.
const inOrder = createOrder();

/**
 * Keeps a change feed open until the answer is called. Changes from before the connection stood, or
 * while it was down, are never reported: `catchUp` runs each time it stands, and again when the
 * service really listens, which may be three seconds later.
 */
export function keepChannel(
  name: string,
  listen: (channel: RealtimeChannel) => RealtimeChannel,
  catchUp: () => void,
) {
  let isWanted = true;
  let reopening: ReturnType<typeof setTimeout> | undefined;
  let opened = open();

  function open() {
    return inOrder(async () =>
      listen(supabase.channel(name))
        .on('system', {}, ({ extension, status }) => {
          if (isWanted && extension === 'postgres_changes' && status === 'ok') catchUp();
        })
        .subscribe((status) => {
          if (!isWanted) return;
          if (status === 'SUBSCRIBED') catchUp();
          // The service ends a channel whose token has expired, and the client leaves it at that.
          if (status === 'CLOSED') reopening = setTimeout(() => (opened = open()), REOPEN_MS);
        }),
    );
  }

  return () => {
    isWanted = false;
    clearTimeout(reopening);
    void inOrder(async () => supabase.removeChannel(await opened));
  };
}
