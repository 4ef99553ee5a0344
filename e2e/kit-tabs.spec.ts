import type { Page } from '@playwright/test';

import { nextFrames, openGallery, putFinger } from './support/gallery';
import { boxOf, button } from './support/locators';
import { watchRedraws } from './support/redraws';
import { expect, test } from './support/test';

test.use({ withWorkbench: true, hasTouch: true });

const tab = (page: Page, name: string) => page.getByRole('tab', { name });

/** The page fills the pager, and its owner has heard of that many swipes. */
async function expectPage(page: Page, name: string, swipes: number) {
  const left = async (testID: string) => Math.round((await boxOf(page.getByTestId(testID))).x);
  await expect.poll(async () => (await left(`page-${name}`)) - (await left('pager-state'))).toBe(0);
  // Long enough for a wrong report to arrive.
  await nextFrames(page, 15);
  await expect(page.getByTestId('pager-state')).toHaveText(`${name}, ${swipes} swipes`);
}

test.describe('the pager', () => {
  test.beforeEach(async ({ page }) => {
    await openGallery(page, 'tabs');
    await expectPage(page, 'reserved', 0);
  });

  test('reports a swipe once, and not while the finger rests or turns back', async ({ page }) => {
    const finger = await putFinger(page, page.getByTestId('page-reserved'));
    await finger.move({ x: -190 });
    await nextFrames(page, 20);
    await finger.move({ x: 150 });
    await finger.lift();
    await expectPage(page, 'reserved', 0);

    const swipe = await putFinger(page, page.getByTestId('page-reserved'));
    await swipe.move({ x: -190 }, { stepMs: 8 });
    await swipe.throw();
    await expectPage(page, 'sold', 1);
    await expect(tab(page, 'Vendidos')).toHaveAttribute('aria-selected', 'true');
  });

  test('ends on the last of many quick taps, even on a page that stalls', async ({ page }) => {
    await page.getByRole('tab').evaluateAll(async (tabs: HTMLElement[]) => {
      for (const [round, index] of [-1, -3, -2, -1, -3].entries()) {
        tabs.at(index)!.click();
        for (let frame = 0; frame <= round; frame++) await new Promise(requestAnimationFrame);
        for (const until = performance.now() + 150; performance.now() < until;);
      }
    });
    await expectPage(page, 'active', 0);
  });

  test('keeps its page when the window changes', async ({ page }) => {
    await tab(page, 'Vendidos').click();
    await expectPage(page, 'sold', 0);
    for (const width of [1280, 360]) {
      await page.setViewportSize({ width, height: 860 });
      await expectPage(page, 'sold', 0);
    }
  });

  test('is as it was left after another screen has covered it', async ({ page }) => {
    const list = page.getByTestId('page-reserved');
    await list.evaluate((element) => (element.scrollTop = 200));
    await button(page, 'leaving').click();
    await expect(page.getByLabel('Nota')).toBeVisible();
    await nextFrames(page, 10);
    await button(page, 'Volver').click();
    await expect(list).toBeVisible();
    await expectPage(page, 'reserved', 0);
    await expect(list).toHaveJSProperty('scrollTop', 200);
  });

  test('lets Tab into the shown page only', async ({ page }) => {
    await tab(page, 'Vendidos').press('Space');
    await expectPage(page, 'sold', 0);
    await page.keyboard.press('Tab');
    await expect(button(page, 'sold 1')).toBeFocused();
  });

  test('jumps once reduced motion is switched on', async ({ page }) => {
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await nextFrames(page, 5);
    const distance = await tab(page, 'Vendidos').evaluate(async (element: HTMLElement) => {
      element.click();
      await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      const [shown, state] = ['page-sold', 'pager-state'].map(
        (id) => document.querySelector(`[data-testid=${id}]`)!.getBoundingClientRect().x,
      );
      return shown! - state!;
    });
    expect(distance).toBe(0);
  });
});

test('a swipe rebuilds neither tabs nor pages, and switching tabs no rows', async ({ page }) => {
  const redrawsOf = await watchRedraws(page);
  await openGallery(page, 'tabs');
  await expectPage(page, 'reserved', 0);

  const finger = await putFinger(page, page.getByTestId('page-reserved'));
  await finger.move({ x: -40 });
  const whileSwiping = await redrawsOf(() => finger.move({ x: -60 }, { steps: 30 }));
  expect(whileSwiping.filter((text) => /Apartados|reserved/.test(text))).toEqual([]);
  await finger.lift();
  await expectPage(page, 'reserved', 0);

  const onSwitching = await redrawsOf(async () => {
    await tab(page, 'Vendidos').click();
    await expectPage(page, 'sold', 0);
  });
  expect(onSwitching).toContain('Vendidos');
  expect(onSwitching.filter((text) => /^\w+ \d+$/.test(text))).toEqual([]);
});
