import type { Page } from '@playwright/test';

import { nextFrames, openGallery } from './support/gallery';
import { button } from './support/locators';
import { haveFetched, hold } from './support/requests';
import { expect, test } from './support/test';

test.use({ withWorkbench: true });

const noteOf = (page: Page) => page.getByLabel('Nota');
const questionOf = (page: Page) => page.getByRole('dialog', { name: '¿Descartar cambios?' });

async function expectToHaveLeft(page: Page) {
  await expect(noteOf(page)).toHaveCount(0);
  await expect(page).toHaveURL(/section=cards/);
  await expect(button(page, 'Tarjeta')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

test.beforeEach(async ({ page }) => {
  await openGallery(page, 'cards');
  await button(page, 'leaving').click();
  await noteOf(page).fill('Sin guardar');
});

/** Ends when the form has brought the browser forward again. */
const BACK_AND_RETURN = `new Promise((resolve) => {
  const { index } = navigation.currentEntry;
  navigation.oncurrententrychange = () => navigation.currentEntry.index === index && setTimeout(resolve);
  history.back();
})`;

const WAYS_BACK = {
  'the back button': (page: Page) => button(page, 'Volver').click(),
  "the browser's back button": (page: Page) => page.evaluate(BACK_AND_RETURN),
};

for (const [way, goBack] of Object.entries(WAYS_BACK)) {
  test(`${way} asks each time, and leaves only on a yes`, async ({ page }) => {
    for (const stay of [
      () => button(page, 'Cancelar').click(),
      () => page.keyboard.press('Escape'),
    ]) {
      await goBack(page);
      await expect(questionOf(page)).toBeVisible();
      await nextFrames(page);
      await stay();
      await expect(questionOf(page)).toHaveCount(0);
      await expect(page).toHaveURL(/section=leaving/);
      await expect(noteOf(page)).toHaveValue('Sin guardar');
    }
    await goBack(page);
    await button(page, 'Descartar').click();
    await expectToHaveLeft(page);
  });
}

test('going back again and again before the question has loaded asks once', async ({ page }) => {
  const letLoad = await hold(page, /DialogRuntime/);

  for (const goBack of [...Object.values(WAYS_BACK), ...Object.values(WAYS_BACK)]) {
    await goBack(page);
    await expect(page).toHaveURL(/section=leaving/);
  }
  await expect(questionOf(page)).toHaveCount(0);
  letLoad();
  await button(page, 'Descartar').click();
  await expectToHaveLeft(page);
});

test('a form that has saved leaves without a question', async ({ page }) => {
  await button(page, 'Guardar').click();
  await expectToHaveLeft(page);
});

test('closing the tab is asked about too', async ({ page }) => {
  await noteOf(page).click();
  const asked = page.waitForEvent('dialog');
  await page.close({ runBeforeUnload: true });
  expect((await asked).type()).toBe('beforeunload');
  await (await asked).accept();
});

test('the question is there without a network', async ({ page }) => {
  await haveFetched(page, 'DialogRuntime');
  await page.context().setOffline(true);
  await button(page, 'Volver').click();
  await button(page, 'Descartar').click();
  await expectToHaveLeft(page);
});

test('back answers the question with "cancel" and stays', async ({ page }) => {
  await button(page, 'Volver').click();
  await expect(questionOf(page)).toBeVisible();
  await page.evaluate(BACK_AND_RETURN);
  await expect(questionOf(page)).toHaveCount(0);
  await expect(page).toHaveURL(/section=leaving/);
  await expect(noteOf(page)).toHaveValue('Sin guardar');
});
