import { callProcedure, publicAddress } from '../_shared/backend.ts';
import { serveForService } from '../_shared/serve.ts';
import type { Outcome } from './relay.ts';
import { deliver } from './relay.ts';
import type { ClaimedPush } from './text.ts';
import { pushText } from './text.ts';

const BATCH = 100;
const MAX_BATCHES = 50;

/** Sends what waits in the outbox. What fails stays there and is claimed again later. */
serveForService(async () => {
  let sent = 0;
  for (let batch = 0; batch < MAX_BATCHES; batch += 1) {
    const pushes = await callProcedure<ClaimedPush[]>('svc_claim_pushes', { p_limit: BATCH });
    const devices = pushes.flatMap((push) => push.tokens.map((to) => ({ push, to })));
    const outcomes = await deliver(devices.map(({ push, to }) => ({ to, ...content(push) })));
    const those = (outcome: Outcome) => devices.filter((_, index) => outcomes[index] === outcome);

    const failed = new Set(those('try again').map(({ push }) => push));
    const done = pushes.filter((push) => !failed.has(push));
    await callProcedure('svc_finish_pushes', {
      p_ids: done.map(({ id }) => id),
      p_dead_tokens: those('device gone').map(({ to }) => to),
    });
    sent += done.length;
    if (done.length < BATCH) break;
  }
  return { sent };
});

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
