import type { Locator, Page } from '@playwright/test';

import { boxOf } from './locators';
import { expect } from './test';

export async function openGallery(page: Page, section: string) {
  await page.goto(`/gallery?section=${section}`);
  await expect(page.getByText('Gallery', { exact: true })).toBeVisible();
  await expect(page.locator('#splash')).toHaveCount(0);
}

export const nextFrames = (page: Page, count = 2) =>
  page.evaluate(async (frames) => {
    for (let frame = 0; frame < frames; frame++) await new Promise(requestAnimationFrame);
  }, count);

/** For a moment after a window has come or gone, presses count as the rest of a double tap. */
export const tapsAreTaken = (page: Page) => expect(page.getByTestId('tap-shield')).toHaveCount(0);

/**
 * A finger whose events carry times of its own, so that its speed is the same on a busy machine.
 * It is lifted after a rest unless it is thrown.
 */
export async function putFinger(page: Page, on: Locator) {
  const browser = await page.context().newCDPSession(page);
  await tapsAreTaken(page);
  const box = await boxOf(on);
  let point = { x: box.x + box.width / 2, y: box.y + Math.min(box.height / 2, 100) };
  let timestamp = Date.now() / 1000;

  function send(type: 'touchStart' | 'touchMove' | 'touchEnd', afterMs: number) {
    timestamp += afterMs / 1000;
    const touchPoints = type === 'touchEnd' ? [] : [point];
    return browser.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp });
  }

  await send('touchStart', 0);
  return {
    async move({ x = 0, y = 0 }, { steps = 10, stepMs = 16 } = {}) {
      for (let step = 0; step < steps; step++) {
        point = { x: point.x + x / steps, y: point.y + y / steps };
        await send('touchMove', stepMs);
        await nextFrames(page, 1);
      }
    },
    lift: () => send('touchEnd', 300),
    throw: () => send('touchEnd', 4),
  };
}
