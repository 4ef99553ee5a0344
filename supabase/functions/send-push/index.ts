import { callProcedure, publicAddress } from '../_shared/backend.ts';
import { serveForService } from '../_shared/serve.ts';
import type { ClaimedPush } from './text.ts';
import { pushText } from './text.ts';

const relay = Deno.env.get('PUSH_URL') ?? 'https://exp.host/--/api/v2/push/send';
const relayKey = Deno.env.get('PUSH_KEY');

/** The most pushes claimed at once, and the most messages that the relay takes in one call. */
const BATCH = 100;
const MAX_BATCHES = 50;

type Message = { pushId: number; to: string; content: object };
type Ticket = { status: 'ok' | 'error'; details?: { error?: string } };

/** Sends what waits in the outbox. What fails stays there and is claimed again later. */
serveForService(async () => {
  let sent = 0;
  for (let batch = 0; batch < MAX_BATCHES; batch += 1) {
    const pushes = await callProcedure<ClaimedPush[]>('svc_claim_pushes', { p_limit: BATCH });
    const messages = pushes.flatMap(writeMessages);
    const failed = new Set<number>();
    const deadTokens: string[] = [];
    for (let start = 0; start < messages.length; start += BATCH) {
      const group = messages.slice(start, start + BATCH);
      try {
        const tickets = await deliver(group);
        const gone = group.filter(
          (_, index) => tickets[index]?.details?.error === 'DeviceNotRegistered',
        );
        deadTokens.push(...gone.map(({ to }) => to));
      } catch (error) {
        console.error(error);
        for (const { pushId } of group) failed.add(pushId);
      }
    }
    const done = pushes.map(({ id }) => id).filter((id) => !failed.has(id));
    await callProcedure('svc_finish_pushes', { p_ids: done, p_dead_tokens: deadTokens });
    sent += done.length;
    if (pushes.length < BATCH || failed.size > 0) break;
  }
  return { sent };
});

/** The same push for each device of the recipient. */
function writeMessages(push: ClaimedPush): Message[] {
  const { imageUrl, ...data } = push.data;
  const content = {
    ...pushText(push),
    data: imageUrl ? { ...data, imageUrl: publicAddress(imageUrl) } : data,
    channelId: push.category,
    sound: 'default',
    priority: push.category === 'engagement' ? 'normal' : 'high',
  };
  return push.tokens.map((to) => ({ pushId: push.id, to, content }));
}

async function deliver(messages: Message[]): Promise<Ticket[]> {
  const answer = await fetch(relay, {
    method: 'POST',
    headers: {
      'Content-Type': 'application/json',
      ...(relayKey && { Authorization: `Bearer ${relayKey}` }),
    },
    body: JSON.stringify(messages.map(({ to, content }) => ({ to, ...content }))),
  });
  if (!answer.ok) {
    await answer.body?.cancel();
    throw new Error(`The push relay answered ${answer.status}`);
  }
  return (await answer.json()).data;
}
