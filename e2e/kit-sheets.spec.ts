import type { Locator, Page } from '@playwright/test';

import { nextFrames, openGallery, putFinger } from './support/gallery';
import { boxOf, button } from './support/locators';
import { watchRedraws } from './support/redraws';
import { expect, test } from './support/test';

test.use({ withWorkbench: true, hasTouch: true });

const sheetOf = (page: Page) => page.getByTestId('sheet');
const stateOf = (page: Page) => page.getByTestId('overlay-state');

/** How far the sheet's foot is below the window's. */
async function pulled(sheet: Locator) {
  const { y, height } = await boxOf(sheet);
  return Math.round(y + height - sheet.page().viewportSize()!.height) || 0;
}

const expectAtRest = (sheet: Locator) => expect.poll(() => pulled(sheet)).toBe(0);

async function openSheet(page: Page, name: string) {
  await button(page, name).click();
  await expectAtRest(sheetOf(page));
  return sheetOf(page);
}

test.describe('sheets', () => {
  test.beforeEach(({ page }) => openGallery(page, 'overlays'));

  test('a short drag returns, a pull upwards resists, a long drag closes', async ({ page }) => {
    const sheet = await openSheet(page, 'Sheet: long text');
    const finger = await putFinger(page, sheet.getByRole('heading'));
    await finger.move({ y: 20 });
    const start = await pulled(sheet);
    await finger.move({ y: 150 });
    await expect.poll(() => pulled(sheet)).toBeGreaterThan(start + 140);
    await finger.move({ y: -270 });
    await expect.poll(() => pulled(sheet)).toBeLessThan(-15);
    expect(await pulled(sheet)).toBeGreaterThan(-30);
    await finger.lift();
    await expectAtRest(sheet);

    const second = await putFinger(page, sheet.getByRole('heading'));
    await second.move({ y: 340 });
    await second.lift();
    await expect(stateOf(page)).toContainText('dismissed 1');
  });

  test('a toast keeps clear of a question', async ({ page }) => {
    await button(page, 'Toast: error').click();
    await openSheet(page, 'Sheet: short');
    await button(sheetOf(page), 'Ask').click();
    const dialog = page.getByTestId('dialog');
    await expectAtRest(dialog);
    const toast = await boxOf(page.getByTestId('toast-runtime'));
    expect(toast.y + toast.height).toBeLessThan((await boxOf(dialog)).y);
  });

  test('a toast that outlives a window is an alert once', async ({ page }) => {
    await page.evaluate(() => {
      new MutationObserver((changes) => {
        const added = changes.flatMap(({ addedNodes }) => Array.from(addedNodes) as Element[]);
        const alerts = added.filter((each) => each.matches?.('[role=alert], :has([role=alert])'));
        document.body.dataset.alerts = String(
          Number(document.body.dataset.alerts ?? 0) + alerts.length,
        );
      }).observe(document.body, { childList: true, subtree: true });
    });
    await button(page, 'Toast: error').click();
    const toast = page.getByTestId('toast-runtime');
    await toast.waitFor();
    await openSheet(page, 'Sheet: short');
    const above = await boxOf(toast);
    await page.keyboard.press('Escape');
    await expect.poll(async () => (await boxOf(toast.last())).y).toBeGreaterThan(above.y + 100);
    await expect(toast).toHaveCount(0);
    await expect(page.locator('body')).toHaveAttribute('data-alerts', '1');
  });

  test('a flick down closes, a flick up does not, and neither presses a button', async ({
    page,
  }) => {
    const sheet = await openSheet(page, 'Sheet: short');
    const up = await putFinger(page, button(sheet, 'Ask'));
    await up.move({ y: -120 }, { steps: 6, stepMs: 8 });
    await up.throw();
    await expectAtRest(sheet);

    const down = await putFinger(page, sheet.getByRole('heading'));
    await down.move({ y: 120 }, { steps: 6, stepMs: 8 });
    await down.throw();
    await expect(stateOf(page)).toContainText('dismissed 1');
    await expect(page.getByRole('dialog')).toHaveCount(0);
  });

  test('a list scrolls under the finger and gives the sheet back at its top', async ({ page }) => {
    const sheet = await openSheet(page, 'Sheet: list');
    const row = button(sheet, 'Opción 6');
    const rowTop = (await boxOf(row)).y;

    const pull = await putFinger(page, row);
    await pull.move({ y: 100 });
    await expect.poll(() => pulled(sheet)).toBeGreaterThan(50);
    await pull.lift();
    await expectAtRest(sheet);

    const scroll = await putFinger(page, row);
    await scroll.move({ y: -150 });
    await scroll.lift();
    await expect.poll(async () => (await boxOf(row)).y).toBeLessThan(rowTop - 80);
    await expectAtRest(sheet);

    // Its header holds the sheet wherever the list stands.
    const header = await putFinger(page, sheet.getByRole('heading'));
    await header.move({ y: 340 });
    await header.lift();
    await expect(sheet).toHaveCount(0);
  });

  test('a mouse that drags the sheet presses nothing, and selects text in a field', async ({
    page,
  }) => {
    async function dragDown(from: Locator, distance: number) {
      const { x, y } = await boxOf(from);
      await page.mouse.move(x + 40, y + 20);
      await page.mouse.down();
      await page.mouse.move(x + 40, y + 20 + distance, { steps: 8 });
      await nextFrames(page);
    }

    const sheet = await openSheet(page, 'Sheet: keyboard');
    await expect(sheet.getByRole('textbox')).toBeFocused();
    await dragDown(sheet.getByRole('textbox'), 80);
    expect(await pulled(sheet)).toBe(0);
    await page.mouse.up();
    await dragDown(sheet.getByRole('heading'), 80);
    await expect.poll(() => pulled(sheet)).toBeGreaterThan(40);
    await page.mouse.up();
    await page.keyboard.press('Escape');
    await expect(sheet).toHaveCount(0);

    await openSheet(page, 'Sheet: short');
    await dragDown(button(sheet, 'Ask'), 60);
    await page.mouse.up();
    await nextFrames(page, 10);
    await expect(page.getByTestId('dialog')).toHaveCount(0);
  });

  test('closed while it opens, again and again, it leaves nothing behind', async ({ page }) => {
    await button(page, 'Sheet: short').evaluate(async (opener: HTMLElement) => {
      for (let round = 0; round < 8; round++) {
        opener.click();
        for (let frame = 0; frame <= round; frame++) await new Promise(requestAnimationFrame);
        document.querySelector<HTMLElement>('[data-testid=sheet-backdrop]')!.click();
        for (let frame = 0; frame <= round; frame++) await new Promise(requestAnimationFrame);
      }
    });
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await openSheet(page, 'Sheet: list');
  });

  test('an adaptive sheet turns into a card at 900', async ({ page }) => {
    await page.setViewportSize({ width: 899, height: 800 });
    const sheet = await openSheet(page, 'Sheet: adaptive');
    await page.setViewportSize({ width: 900, height: 800 });
    await expect.poll(async () => (await boxOf(sheet)).width).toBe(420);
    const { y, height } = await boxOf(sheet);
    expect(y + height / 2).toBeCloseTo(400, -1);
  });

  test('a question in a low window keeps its buttons in reach', async ({ page }) => {
    await page.setViewportSize({ width: 640, height: 300 });
    await button(page, 'Dialog: delete').click();
    await expect(button(page, 'Cancelar')).toBeInViewport({ ratio: 1 });
    await button(page, 'Eliminar').click();
    await expect(stateOf(page)).toContainText('answer true');
  });

  test('a question asked by a closing sheet stays, and can be dragged away', async ({ page }) => {
    const sheet = await openSheet(page, 'Sheet: short');
    await button(sheet, 'Close and ask').click();
    await expect(sheet).toHaveCount(0);
    const dialog = page.getByTestId('dialog');
    await expectAtRest(dialog);
    const finger = await putFinger(page, dialog.getByRole('heading'));
    await finger.move({ y: 120 }, { steps: 6, stepMs: 8 });
    await finger.throw();
    await expect(stateOf(page)).toHaveText('answer false, dismissed 1');
    await expect(button(page, 'Sheet: short')).toBeFocused();
  });

  test('a hanging menu closes by a tap on the bar above it, not on itself', async ({ page }) => {
    await button(page, 'Menu: hanging').click();
    const menu = page.getByRole('menu');
    await menu.hover();
    const { y, height } = await boxOf(menu);
    expect(y).toBe(120);
    await page.mouse.click(200, y + height - 0.5);
    await page.mouse.click(200, 60);
    await expect(menu).toHaveCount(0);
  });
});

test('dragging a sheet rebuilds nothing', async ({ page }) => {
  const redrawsOf = await watchRedraws(page);
  await openGallery(page, 'overlays');
  expect(await redrawsOf(() => openSheet(page, 'Sheet: short'))).not.toEqual([]);
  const finger = await putFinger(page, sheetOf(page).getByRole('heading'));
  await finger.move({ y: 40 });
  expect(await redrawsOf(() => finger.move({ y: 120 }, { steps: 30 }))).toEqual([]);
});
