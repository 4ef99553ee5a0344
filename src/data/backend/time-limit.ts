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

/** A request that fails like one without a network when it has no answer in time. */
export function fetchWithin(limitMs: number, address: RequestInfo | URL, init: RequestInit = {}) {
  const request = new AbortController();
  if (init.signal?.aborted) request.abort();
  init.signal?.addEventListener('abort', () => request.abort(), { once: true });

  return new Promise<Response>((resolve, reject) => {
    // It runs on after the answer has begun: a body can stall too.
    const timer = setTimeout(() => {
      reject(new TypeError('Network request failed: no answer in time'));
      request.abort();
    }, limitMs);
    fetch(address, { ...init, signal: request.signal }).then(
      (response) => resolve(endingWith(request.signal, response)),
      (error: unknown) => {
        clearTimeout(timer);
        reject(error);
      },
    );
  });
}

/** The client's way to the network. Server functions may be waiting for another service. */
export const fetchInTime: typeof fetch = (address, init) =>
  fetchWithin(
    TIME_LIMITS_MS[String(address).includes('/functions/v1/') ? 'serverFunction' : 'call'],
    address,
    init,
  );
