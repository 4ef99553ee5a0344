/** How long a request may take, its answer included. */
export const TIME_LIMITS_MS = {
  call: 20_000,
  serverFunction: 60_000,
  stream: 90_000,
  upload: 120_000,
};

/** On Android, reading a body that has stalled or broken off never ends, not even when given up. */
function endingWith(signal: AbortSignal, response: Response) {
  if (process.env.EXPO_OS !== 'android') return response;
  const guarded =
    <Body>(read: () => Promise<Body>) =>
    () =>
      new Promise<Body>((resolve, reject) => {
        const fail = () => reject(new TypeError('Network request failed: the answer broke off'));
        if (signal.aborted) return fail();
        signal.addEventListener('abort', fail, { once: true });
        read.call(response).then(resolve, reject);
      });
  // The other ways of reading go through these two.
  response.text = guarded(response.text);
  response.arrayBuffer = guarded(response.arrayBuffer);
  return response;
}

const waiting = new Set<(reason: Error) => void>();
const SENDER_LEFT = 'Network request failed: its sender has left';

/**
 * Lets the auth service's answers count as lost that haven't come yet. What somebody began who has left
 * would otherwise go on with the rights of whoever comes next, or sign them in again. Other requests go
 * on: they carry their sender's token, and what they save must not read as lost.
 */
export function forgetAnswers() {
  for (const fail of waiting) fail(new TypeError(SENDER_LEFT));
}

/** Whether a request failed for that reason. Sent again, it would be somebody else's. */
export const hasSenderLeft = ({ message }: { message: string }) => message.includes(SENDER_LEFT);

/** A request that fails like one without a network when it has no answer in time. */
export function fetchWithin(limitMs: number, address: RequestInfo | URL, init: RequestInit = {}) {
  const request = new AbortController();
  if (init.signal?.aborted) request.abort();
  init.signal?.addEventListener('abort', () => request.abort(), { once: true });

  return new Promise<Response>((resolve, reject) => {
    if (String(address).includes('/auth/v1/')) waiting.add(reject);
    // It runs on after the answer has begun: a body can stall too.
    const timer = setTimeout(() => {
      reject(new TypeError('Network request failed: no answer in time'));
      request.abort();
    }, limitMs);
    fetch(address, { ...init, signal: request.signal })
      .then(
        (response) => resolve(endingWith(request.signal, response)),
        (error: unknown) => {
          clearTimeout(timer);
          reject(error);
        },
      )
      .finally(() => waiting.delete(reject));
  });
}

/** The client's way to the network. Server functions may be waiting for another service. */
export const fetchInTime: typeof fetch = (address, init) =>
  fetchWithin(
    TIME_LIMITS_MS[String(address).includes('/functions/v1/') ? 'serverFunction' : 'call'],
    address,
    init,
  );
