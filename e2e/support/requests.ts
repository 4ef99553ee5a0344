import type { Page } from '@playwright/test';

/** The arguments of every call of a procedure from now on. */
export function watchCalls<Values>(page: Page, procedure: string) {
  const calls: Values[] = [];
  page.on('request', (request) => {
    const isCall = request.method() === 'POST' && request.url().endsWith(`/rpc/${procedure}`);
    if (isCall) calls.push(request.postDataJSON());
  });
  return calls;
}

/** Holds the matching requests back until the answer is called. */
export async function hold(page: Page, address: string | RegExp) {
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route(address, (route) => released.then(() => route.fallback()));
  return release;
}
