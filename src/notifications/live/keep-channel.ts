import type { RealtimeChannel } from '@supabase/supabase-js';

import { supabase } from '@/data/backend';
import { createOrder } from '@/data/in-order';

const REOPEN_MS = 3000;
const LISTENS_SURELY_MS = 5000;

// Until a channel is quite gone, the client hands it out again under its name, deaf to new listeners.
const inOrder = createOrder();

/**
 * Keeps a change feed open until the answer is called. Changes from before the connection stood, or
 * while it was down, are never reported: `catchUp` runs each time it stands, when the service says
 * that it listens, which may be three seconds later, and once more when it surely does.
 */
export function keepChannel(
  name: string,
  listen: (channel: RealtimeChannel) => RealtimeChannel,
  catchUp: () => void,
) {
  let isWanted = true;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let opened = open();

  function next(task: () => void, ms: number) {
    clearTimeout(timer);
    if (isWanted) timer = setTimeout(task, ms);
  }
  const reopen = () => next(() => (opened = open()), REOPEN_MS);

  function open() {
    return inOrder(async () => {
      try {
        // Joined without a member's token, a feed would hear what a guest may.
        await supabase.auth.getSession();
      } catch {
        return reopen();
      }
      return listen(supabase.channel(name))
        .on('system', {}, ({ extension, status }) => {
          if (!isWanted || extension !== 'postgres_changes' || status !== 'ok') return;
          catchUp();
          next(catchUp, LISTENS_SURELY_MS);
        })
        .subscribe((status) => {
          if (!isWanted) return;
          if (status === 'SUBSCRIBED') catchUp();
          // The service ends a channel whose token has expired, and the client leaves it at that.
          if (status === 'CLOSED') reopen();
        });
    });
  }

  return () => {
    isWanted = false;
    clearTimeout(timer);
    void inOrder(async () => {
      const channel = await opened;
      if (channel) await supabase.removeChannel(channel);
    });
  };
}
