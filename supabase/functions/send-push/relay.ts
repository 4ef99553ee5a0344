const address = Deno.env.get('PUSH_URL') ?? 'https://exp.host/--/api/v2/push/send';
const key = Deno.env.get('PUSH_KEY');

const MESSAGES_A_CALL = 100;
const TIMEOUT_MS = 20_000;

type Message = { to: string };
type State = 'done' | 'device gone' | 'refused' | 'unknown';
/** A ticket gets a receipt later, which may still tell that the device is gone. */
export type Outcome = { state: State; ticketId?: string };

type Answer = { id?: string; details?: { error?: string } };

const isGone = (answer?: Answer) => answer?.details?.error === 'DeviceNotRegistered';

/** What became of each message, in their order. */
export async function deliver(messages: Message[]): Promise<Outcome[]> {
  const outcomes: Outcome[] = [];
  for (let start = 0; start < messages.length; start += MESSAGES_A_CALL) {
    const group = messages.slice(start, start + MESSAGES_A_CALL);
    const answered = await send(group).catch((error) => {
      console.error(error);
      return group.map((): Outcome => ({ state: isRefusal(error) ? 'refused' : 'unknown' }));
    });
    outcomes.push(...answered);
  }
  return outcomes;
}

const post = (url: string | URL, body: object) =>
  fetch(url, {
    method: 'POST',
    signal: AbortSignal.timeout(TIMEOUT_MS),
    headers: {
      'Content-Type': 'application/json',
      ...(key && { Authorization: `Bearer ${key}` }),
    },
    body: JSON.stringify(body),
  });

const failure = ({ status }: Response) =>
  new Error(`The push relay answered ${status}`, { cause: status });

/** Whether the relay surely took nothing. Any other 5xx may come from what stands before it, while it delivers. */
const isRefusal = ({ message, cause }: Error) =>
  typeof cause === 'number'
    ? cause < 500 || cause === 503
    : /client error \(Connect\)|trying to connect/.test(`${message} ${cause}`);

async function send(messages: Message[]): Promise<Outcome[]> {
  const answer = await post(address, messages);
  if (answer.ok) {
    const tickets: Answer[] = (await answer.json()).data;
    return messages.map((_, index) => ({
      state: isGone(tickets[index]) ? 'device gone' : 'done',
      ticketId: tickets[index]?.id,
    }));
  }
  await answer.body?.cancel();
  if (answer.status !== 400) throw failure(answer);

  // The relay refuses a whole call for one token of another app, which anybody can register.
  if (messages.length === 1) {
    console.error('The push relay refused a message');
    return [{ state: 'done' }];
  }
  const half = Math.ceil(messages.length / 2);
  return [...(await deliver(messages.slice(0, half))), ...(await deliver(messages.slice(half)))];
}

/** Those of these tickets whose device turned out to be gone. */
export async function findGone(ticketIds: string[]): Promise<string[]> {
  const answer = await post(new URL('getReceipts', address), { ids: ticketIds });
  if (!answer.ok) {
    await answer.body?.cancel();
    throw failure(answer);
  }
  const receipts: Record<string, Answer> = (await answer.json()).data;
  return ticketIds.filter((id) => isGone(receipts[id]));
}
