import type { Page } from '@playwright/test';

import { expect, test as base } from './test';

// An e-mail address, a phone number, a session token, or a code in an address.
const SECRET = /(@|%40)example\.com|\b(52)?55\d{8}\b|eyJ[\w-]{10}|[?&#]\w*(code|token)\w*=/;

const addressesOf = (page: Page) =>
  page.evaluate(() => {
    const { navigation } = window as unknown as { navigation: { entries(): { url: string }[] } };
    return [location.href, ...navigation.entries().map(({ url }) => url)];
  });

/** A journey that fails when a secret reaches the console, an address bar or the history. */
export const test = base.extend<{ discretion: void }>({
  discretion: [
    async ({ context }, use) => {
      const seen: string[] = [];
      context.on('console', (message) => seen.push(message.text()));
      context.on('weberror', (failure) => seen.push(failure.error().message));
      await use();
      for (const page of context.pages()) seen.push(...(await addressesOf(page)));
      // The browser names a socket that was cut by its address, which holds the app's public key.
      const isTelling = (text: string) => SECRET.test(text.replace(/\bapikey=[\w.-]+/, ''));
      expect(seen.filter(isTelling)).toEqual([]);
    },
    { auto: true },
  ],
});

export { expect };
