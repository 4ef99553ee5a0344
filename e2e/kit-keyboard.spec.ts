import type { Locator, Page } from '@playwright/test';

import { nextFrames, openGallery } from './support/gallery';
import { boxOf, button } from './support/locators';
import { watchRedraws } from './support/redraws';
import { expect, test } from './support/test';

test.use({ withWorkbench: true, viewport: { width: 1280, height: 800 } });

async function expectTabToStayIn(page: Page, window: Locator) {
  await nextFrames(page);
  for (const key of [...Array(6).fill('Tab'), ...Array(6).fill('Shift+Tab')]) {
    await page.keyboard.press(key);
    await expect(window.locator(':focus')).toHaveCount(1);
  }
}

for (const { opener, testID } of [
  { opener: 'Sheet: short', testID: 'sheet' },
  { opener: 'Sheet: keyboard', testID: 'sheet' },
  { opener: 'Dialog: choices', testID: 'dialog' },
  { opener: 'Menu: centred', testID: 'menu' },
]) {
  test(`${opener} keeps the focus inside and gives it back on Escape`, async ({ page }) => {
    await openGallery(page, 'overlays');
    await button(page, opener).press('Enter');
    await expect(page.getByRole('dialog')).toBeVisible();
    await expectTabToStayIn(page, page.getByTestId(testID));
    await page.keyboard.press('Escape');
    await expect(page.getByTestId(testID)).toHaveCount(0);
    await expect(button(page, opener)).toBeFocused();
  });
}

test('Escape closes a question above a sheet, and only then the sheet', async ({ page }) => {
  await openGallery(page, 'overlays');
  await button(page, 'Sheet: short').click();
  await button(page, 'Ask').click();
  await expect(page.getByRole('dialog', { name: '¿Eliminar este anuncio?' })).toBeVisible();
  await nextFrames(page);
  await page.keyboard.press('Escape');
  await expect(page.getByTestId('overlay-state')).toHaveText('answer false, dismissed 0');
  await expect(button(page, 'Ask')).toBeFocused();
  await expectTabToStayIn(page, page.getByTestId('sheet'));
  await page.keyboard.press('Escape');
  await expect(page.getByTestId('overlay-state')).toContainText('dismissed 1');
  await expect(button(page, 'Sheet: short')).toBeFocused();
});

test('a form is filled in by keys alone, and shows where the focus is', async ({ page }) => {
  async function tabTo(control: Locator) {
    await page.keyboard.press('Tab');
    await expect(control).toBeFocused();
    await expect(control).toHaveCSS('outline-width', '2px');
  }

  await openGallery(page, 'fields');
  await page.getByLabel('Contraseña', { exact: true }).focus();
  await tabTo(button(page, 'Mostrar contraseña'));
  await page.keyboard.press('Space');
  await expect(button(page, 'Ocultar contraseña')).toBeVisible();

  const city = button(page, /^Ciudad: /);
  await city.press('Enter');
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.getByRole('textbox', { name: 'Busca una ciudad' }).pressSequentially('oax');
  await tabTo(button(page, /^Oaxaca/));
  await page.keyboard.press('Enter');
  await expect(city).toContainText('Oaxaca');
  await expect(city).toBeFocused();

  const shipping = page.getByRole('switch', { name: 'Envío a todo el país' });
  await tabTo(shipping);
  await page.keyboard.press('Space');
  await expect(shipping).not.toBeChecked();
  await page.keyboard.press('Enter');
  await expect(shipping).toBeChecked();
});

test('arrows walk along menus and tabs', async ({ page }) => {
  const focused = page.locator(':focus');
  await openGallery(page, 'overlays');
  await button(page, 'Menu: centred').press('Enter');
  await expect(page.getByRole('menu')).toBeVisible();
  await nextFrames(page);
  await page.keyboard.press('ArrowDown');
  await expect(focused).toContainText('Más recientes');
  await page.keyboard.press('ArrowUp');
  await expect(focused).toContainText('Lo más cercano');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('menu')).toHaveCount(0);

  await openGallery(page, 'tabs');
  const tabs = page.getByRole('tablist').first().getByRole('tab');
  await tabs.first().press('ArrowRight');
  await expect(tabs.nth(1)).toBeFocused();
});

test('Enter follows a text link', async ({ page }) => {
  await openGallery(page, 'cards');
  await page.getByRole('link', { name: 'Ver todo' }).press('Enter');
  await button(page, 'Tocado').click();
  await expect(page.getByTestId('toast-runtime')).toHaveCount(0);
});

test('a click between the buttons of a floating bar reaches what lies below', async ({ page }) => {
  await openGallery(page, 'buttons');
  await button(page, 'Portada').scrollIntoViewIfNeeded();
  const { x, y, width, height } = await boxOf(button(page, 'Portada'));
  await page.mouse.click(x + width / 2, y + height / 2);
  await expect(page.getByTestId('toast-runtime')).toHaveText('Portada');
});

test('typing rebuilds the field and no other', async ({ page }) => {
  const redrawsOf = await watchRedraws(page);
  await openGallery(page, 'fields');
  await page.getByLabel('Nombre').pressSequentially('A');
  const redrawn = await redrawsOf(() => page.keyboard.type('na'));
  // The input itself has no text; the field and the form around it begin with its label.
  expect(redrawn).not.toEqual([]);
  expect(redrawn.filter((text) => text !== '' && !text.startsWith('Nombre'))).toEqual([]);
});
