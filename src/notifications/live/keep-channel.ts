import type { RealtimeChannel } from '@supabase/supabase-js';

import { supabase } from '@/data/backend';
import { createOrder } from '@/data/in-order';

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
  const opened = inOrder(async () =>
    listen(supabase.channel(name))
      .on('system', {}, ({ extension, status }) => {
        if (extension === 'postgres_changes' && status === 'ok') catchUp();
      })
      .subscribe((status) => {
        if (status === 'SUBSCRIBED') catchUp();
      }),
  );
  return () => void inOrder(async () => supabase.removeChannel(await opened));
}
