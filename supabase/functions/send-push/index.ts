import { callProcedure, publicAddress } from '../_shared/backend.ts';
import { serveForService } from '../_shared/serve.ts';
import type { Outcome } from './relay.ts';
import { deliver, findGone } from './relay.ts';
import type { ClaimedPush } from './text.ts';
import { pushText } from './text.ts';

const BATCH = 100;
const MAX_BATCHES = 50;
/** The relay answers no more at once. */
const RECEIPTS = 300;

/** Sends what waits in the outbox. What fails stays there and is claimed again later. */
serveForService(async () => {
  let sent = 0;
  for (let batch = 0; batch < MAX_BATCHES; batch += 1) {
    const pushes = await callProcedure<ClaimedPush[]>('svc_claim_pushes', { p_limit: BATCH });
    const devices = pushes.flatMap((push) => push.tokens.map((to) => ({ push, to })));
    const outcomes = await deliver(devices.map(({ push, to }) => ({ to, ...content(push) })));
    const those = (...states: Outcome['state'][]) =>
      devices.filter((_, index) => states.includes(outcomes[index]!.state));

    const failed = new Set(those('refused', 'unknown').map(({ push }) => push));
    const mayHaveRung = new Set(those('done', 'unknown').map(({ push }) => push));
    const done = pushes.filter((push) => !failed.has(push));
    const refused = [...failed].filter((push) => !mayHaveRung.has(push));
    await callProcedure('svc_finish_pushes', {
      p_ids: done.map(({ id }) => id),
      p_dead_tokens: those('device gone').map(({ to }) => to),
      p_tickets: Object.fromEntries(
        devices.flatMap(({ to }, index) => {
          const { ticketId } = outcomes[index]!;
          return ticketId ? [[ticketId, to]] : [];
        }),
      ),
      p_refused_ids: refused.map(({ id }) => id),
    });
    sent += done.length;
    if (done.length < BATCH) break;
  }
  await readReceipts().catch(console.error);
  return { sent };
});

async function readReceipts() {
  const ids = await callProcedure<string[]>('svc_due_receipts', { p_limit: RECEIPTS });
  if (ids.length === 0) return;
  const gone = await findGone(ids);
  await callProcedure('svc_finish_receipts', { p_ids: ids, p_gone_ids: gone });
}

function content(push: ClaimedPush) {
  const { imageUrl, ...data } = push.data;
  return {
    ...pushText(push),
    data: imageUrl ? { ...data, imageUrl: publicAddress(imageUrl) } : data,
    channelId: push.category,
    sound: 'default',
    priority: push.category === 'engagement' ? 'normal' : 'high',
  };
}
