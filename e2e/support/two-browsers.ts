import type { BrowserContextOptions, Page } from '@playwright/test';

import { watchFeeds } from './live-feeds';
import { logIn, type Person } from './people';
import { test as withPreview } from './test';

type SecondBrowser = { otherPage: Page; otherDevice: BrowserContextOptions };

/** For journeys of two people: `otherPage` is in a browser of its own, set up as that of `page`. */
export const test = withPreview.extend<SecondBrowser>({
  otherDevice: [{}, { option: true }],
  otherPage: async ({ browser, otherDevice }, provide) => {
    const context = await browser.newContext(otherDevice);
    await provide(await context.newPage());
    await context.close();
  },
});

/** Logs in and opens a conversation, until the other side's steps would be heard. */
export async function joinThread(page: Page, person: Person, conversationId: string) {
  const untilListening = watchFeeds(page);
  await logIn(page, person);
  await page.goto(`/chat/${conversationId}`);
  await untilListening(`conv:${conversationId}`, `handoff:${conversationId}`);
}
