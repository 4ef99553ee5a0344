import { runInThisContext } from 'node:vm';

/**
 * What happens to a request: it never leaves, it arrives and only the answer is lost, the server
 * answers with an error status, or all goes well but slowly.
 */
type Fault = 'cut' | 'answer-lost' | { status: number } | { delayMs: number };

type Rule = { address: RegExp; fault: Fault; remaining: number };

// The phone's own needs a phone; this is Node's, from outside the test's sandbox.
const realFetch: typeof fetch = runInThisContext('fetch');
let rules: Rule[] = [];

export const sentTo: string[] = [];

globalThis.fetch = async (input, init) => {
  const address = input instanceof Request ? input.url : String(input);
  sentTo.push(address);
  const rule = rules.find((each) => each.remaining > 0 && each.address.test(address));
  if (!rule) return realFetch(input, init);
  rule.remaining -= 1;
  const { fault } = rule;
  if (fault === 'cut') throw new TypeError('Network request failed');
  if (fault === 'answer-lost') {
    await realFetch(input, init);
    throw new TypeError('Network request failed');
  }
  if ('status' in fault) return new Response('{"message":"unavailable"}', { status: fault.status });
  await new Promise((resolve) => setTimeout(resolve, fault.delayMs));
  return realFetch(input, init);
};

/** Lets the next requests to matching addresses fail in this way. */
export function disturb(address: RegExp, fault: Fault, times = 1) {
  rules.push({ address, fault, remaining: times });
}

export function restoreNetwork() {
  rules = [];
  sentTo.length = 0;
}
