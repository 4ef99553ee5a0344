const address = Deno.env.get('PUSH_URL') ?? 'https://exp.host/--/api/v2/push/send';
const key = Deno.env.get('PUSH_KEY');

const MESSAGES_A_CALL = 100;
const TIMEOUT_MS = 20_000;

type Message = { to: string };
export type Outcome = 'done' | 'device gone' | 'try again';

type Ticket = { details?: { error?: string } };

/** What became of each message, in their order. */
export async function deliver(messages: Message[]): Promise<Outcome[]> {
  const outcomes: Outcome[] = [];
  for (let start = 0; start < messages.length; start += MESSAGES_A_CALL) {
    const group = messages.slice(start, start + MESSAGES_A_CALL);
    const answered = await send(group).catch((error) => {
      console.error(error);
      return group.map((): Outcome => 'try again');
    });
    outcomes.push(...answered);
  }
  return outcomes;
}

async function send(messages: Message[]): Promise<Outcome[]> {
  const answer = await fetch(address, {
    method: 'POST',
    signal: AbortSignal.timeout(TIMEOUT_MS),
    headers: {
      'Content-Type': 'application/json',
      ...(key && { Authorization: `Bearer ${key}` }),
    },
    body: JSON.stringify(messages),
  });
  if (answer.ok) {
    const tickets: Ticket[] = (await answer.json()).data;
    return messages.map((_, index) =>
      tickets[index]?.details?.error === 'DeviceNotRegistered' ? 'device gone' : 'done',
    );
  }
  await answer.body?.cancel();
  if (answer.status !== 400) throw new Error(`The push relay answered ${answer.status}`);

  // The relay refuses a whole call for one token of another app, which anybody can register.
  if (messages.length === 1) {
    console.error('The push relay refused a message');
    return ['done'];
  }
  const half = Math.ceil(messages.length / 2);
  return [...(await deliver(messages.slice(0, half))), ...(await deliver(messages.slice(half)))];
}
