import { expect, type Page } from '@playwright/test';

/** Call before the page loads. Gives a function that waits until the feeds of these names listen. */
export function watchFeeds(page: Page) {
  let confirmations = '';
  page.on('websocket', (socket) =>
    socket.on('framereceived', ({ payload }) => {
      if (payload.includes('Subscribed to PostgreSQL')) confirmations += payload;
    }),
  );
  return async (...names: string[]) => {
    for (const name of names) await expect.poll(() => confirmations).toContain(`realtime:${name}`);
  };
}
