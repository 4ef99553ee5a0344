/** How long a request may take, its answer included. */
export const TIME_LIMITS_MS = {
  call: 20_000,
  serverFunction: 60_000,
  stream: 90_000,
  upload: 120_000,
};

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
    fetch(address, { ...init, signal: request.signal }).then(resolve, (error: unknown) => {
      clearTimeout(timer);
      reject(error);
    });
  });
}

/** The client's way to the network. Server functions may be waiting for another service. */
export const fetchInTime: typeof fetch = (address, init) =>
  fetchWithin(
    TIME_LIMITS_MS[String(address).includes('/functions/v1/') ? 'serverFunction' : 'call'],
    address,
    init,
  );
