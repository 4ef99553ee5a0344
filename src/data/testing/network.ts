import { runInThisContext } from 'node:vm';

import NodeWebSocket from 'ws';

/**
 * What happens to a request: it never leaves, it arrives and only the answer is lost, the server
 * answers with an error status, or all goes well but slowly.
 */
type Fault =
  | 'cut'
  | 'answer-lost'
  | { status: number; body?: unknown }
  | { delayMs: number }
  | { answerAfter: Promise<unknown> };

type Rule = { address: RegExp; fault: Fault; remaining: number };

// The app's client takes its address when it is imported, before the backend has found a free port.
const APP_HOST = 'backend.localhost';
process.env.EXPO_PUBLIC_BACKEND_URL = `http://${APP_HOST}`;

let backendHost = APP_HOST;
const routed = (address: string) => address.replace(`//${APP_HOST}`, `//${backendHost}`);

export function connectTo(backendUrl: string) {
  backendHost = new URL(backendUrl).host;
}

globalThis.WebSocket = class extends NodeWebSocket {
  constructor(address: string, protocols?: string[]) {
    super(routed(address), protocols);
  }
} as never;

// The realtime client leaves timers of ten seconds that nobody can cancel; the run needn't wait.
const startTimer = setTimeout as unknown as (...args: unknown[]) => NodeJS.Timeout;
globalThis.setTimeout = ((...args: unknown[]) => startTimer(...args).unref()) as never;

// The phone's own needs a phone; this is Node's, from outside the test's sandbox.
const realFetch: typeof fetch = runInThisContext('fetch');
const RealResponse: typeof Response = runInThisContext('Response');
let rules: Rule[] = [];

export const sentTo: string[] = [];

export const countSent = (address: RegExp) => sentTo.filter((each) => address.test(each)).length;

globalThis.fetch = async (input, init) => {
  const address = String(input);
  const send = () => realFetch(routed(address), init);
  sentTo.push(address);
  const rule = rules.find((each) => each.remaining > 0 && each.address.test(address));
  if (!rule) return send();
  rule.remaining -= 1;
  const { fault } = rule;
  if (fault === 'answer-lost') await send();
  if (typeof fault === 'string') throw new TypeError('Network request failed');
  if ('status' in fault) {
    const { status, body = { message: 'unavailable' } } = fault;
    return RealResponse.json(body, { status });
  }
  if ('answerAfter' in fault) return (await Promise.all([send(), fault.answerAfter]))[0];
  await new Promise((resolve) => setTimeout(resolve, fault.delayMs));
  return send();
};

/** Lets the next requests to matching addresses fail in this way. */
export function disturb(address: RegExp, fault: Fault, times = 1) {
  rules.push({ address, fault, remaining: times });
}

/** The next matching requests reach the server, but their answers wait until this answer is called. */
export function holdAnswers(address: RegExp, times = 1): () => void {
  let release = () => {};
  disturb(address, { answerAfter: new Promise<void>((resolve) => (release = resolve)) }, times);
  return release;
}

export function restoreNetwork() {
  rules = [];
  sentTo.length = 0;
}
