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

type Loss = { times?: number; accident?: () => Promise<void> };

/** Lets the matching calls reach the backend, and loses their answers. */
export const loseAnswers = (page: Page, address: RegExp, { times, accident }: Loss = {}) =>
  page.route(
    address,
    async (route) => {
      await route.fetch();
      await accident?.();
      await route.abort();
    },
    { times },
  );

/** Holds the matching requests back until the answer is called, and then lets them go on or fail. */
export async function hold(
  page: Page,
  address: string | RegExp,
  ending: 'fallback' | 'abort' = 'fallback',
) {
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route(address, (route) => released.then(() => route[ending]()));
  return release;
}

/** Until the browser has this code, a page without a network can't show what needs it. */
export const haveFetched = (page: Page, file: string) =>
  page.waitForFunction(
    (name) => performance.getEntriesByType('resource').some((entry) => entry.name.includes(name)),
    file,
  );
