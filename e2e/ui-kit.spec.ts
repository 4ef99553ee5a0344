import { expect, test } from './support/test';

test.use({ viewport: { width: 1280, height: 800 } });

test('a sheet keeps the keyboard inside and is not pressed by a drag', async ({ page }) => {
  await page.goto('/');
  const opener = page.getByRole('button', { name: 'Ubicación' });
  await opener.click();
  const sheet = page.getByRole('dialog', { name: 'Ubicación' });
  const state = sheet.getByRole('button', { name: 'Jalisco' });
  await expect(sheet.getByRole('textbox')).toBeVisible();

  // Round through the first controls and back out to the last ones: never to the page below.
  for (const key of ['Tab', 'Tab', 'Tab', 'Shift+Tab', 'Shift+Tab', 'Shift+Tab', 'Shift+Tab']) {
    await page.keyboard.press(key);
    await expect(sheet.locator(':focus')).toHaveCount(1);
  }

  await state.scrollIntoViewIfNeeded();
  const row = (await state.boundingBox())!;
  await page.mouse.move(row.x + 40, row.y + 10);
  await page.mouse.down();
  await page.mouse.move(row.x + 40, row.y + 60, { steps: 8 });
  await page.waitForTimeout(200);
  await page.mouse.up();
  await expect(sheet.getByRole('textbox')).toHaveValue('');
  await expect(page.getByRole('heading', { name: 'Jalisco' })).toHaveCount(0);

  await page.keyboard.press('Escape');
  await expect(sheet).toHaveCount(0);
  await expect(opener).toBeFocused();
});
