import type { Page } from '@playwright/test';

import { openThread } from './support/chat';
import { arrangeTrade } from './support/deal-calls';
import { acceptOffer } from './support/deal-steps';
import { numberedOffers, publishListings } from './support/feed-listings';
import { browseFrom, card, grid, lonelyPlace } from './support/feed-page';
import { nextFrames, putFinger } from './support/gallery';
import { boxOf, button } from './support/locators';
import { createPerson, logIn, newEmail } from './support/people';
import { drawing, fileOf, QUARTERS } from './support/photo-files';
import { hold } from './support/requests';
import { expect, test } from './support/test';

const location = (page: Page) => page.getByRole('button', { name: /^Ubicación: / });
const sheet = (page: Page) => page.getByRole('dialog', { name: 'Ubicación' });

test('back closes a sheet and stays; the next one leaves', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('tab', { name: 'Cerca' }).click();
  await location(page).filter({ visible: true }).last().click();
  await expect(sheet(page)).toBeVisible();
  await page.evaluate('history.back()');
  await expect(sheet(page)).toHaveCount(0);
  await expect(page).toHaveURL('/nearby');
  await page.goBack();
  await expect(page).toHaveURL('/');
});

test('so it does on the first page of a visit', async ({ page }) => {
  await page.goto('/nearby');
  await location(page).click();
  await expect(sheet(page)).toBeVisible();
  await page.evaluate('history.back()');
  await expect(sheet(page)).toHaveCount(0);
  await expect(page).toHaveURL('/nearby');
  await page.evaluate('setTimeout(() => history.back())');
  await expect(page).toHaveURL('about:blank');
});

test('the second half of a double tap does not close what the first has opened', async ({
  page,
}) => {
  await page.goto('/nearby');
  await location(page).click();
  await button(sheet(page), 'Cerrar').click();
  await expect(sheet(page)).toHaveCount(0);

  await location(page).dblclick();
  await sheet(page).getByRole('textbox').fill('Puebla');
  await sheet(page)
    .getByRole('button', { name: /^Puebla/ })
    .first()
    .click();
  await expect(location(page)).toHaveAccessibleName('Ubicación: Puebla');
});

test('a small control takes presses beside it', async ({ page }) => {
  await page.goto('/login');
  const eye = button(page, 'Mostrar contraseña');
  await eye.hover();
  const { x, y, width } = await boxOf(eye);
  await page.getByTestId('login-password').click();
  await page.mouse.click(x + width / 2, y - 6);
  await expect(button(page, 'Ocultar contraseña')).toBeVisible();
  await expect(page.getByTestId('login-password')).toBeFocused();
});

test('a busy button keeps the focus, and its late answer leaves the next screen alone', async ({
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  await page.goto('/');
  await page.getByRole('tab', { name: 'Perfil' }).click();
  await button(page, 'Iniciar sesión').click();
  const release = await hold(page, /grant_type=password/);
  await page.getByTestId('login-identifier').fill(person.email);
  await page.getByTestId('login-password').fill(person.password);
  const submit = page.getByTestId('login-submit');
  await submit.click();
  await expect(submit).toHaveAttribute('aria-busy', 'true');
  await expect(submit).toBeFocused();

  await button(page, 'Volver').click();
  await button(page, 'Cerrar').click();
  await page.getByRole('tab', { name: 'Cerca' }).click();
  const isLive = page.waitForEvent('websocket');
  release();
  await isLive;
  await expect(page).toHaveURL('/nearby');
});

test('a code that was asked for is not awaited over the next screen', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('tab', { name: 'Perfil' }).click();
  await button(page, 'Crear cuenta').click();
  const release = await hold(page, /auth\/v1\/otp/);
  await page.getByRole('textbox').fill(newEmail());
  await button(page, 'Enviar código').click();
  await button(page, 'Volver').click();
  await button(page, 'Cerrar').click();
  await page.getByRole('tab', { name: 'Cerca' }).click();
  const answered = page.waitForResponse(/auth\/v1\/otp/);
  release();
  await answered;
  await nextFrames(page, 10);
  await expect(page).toHaveURL('/nearby');
});

test('the keys never stop on a card under the tab bar', async ({ page, preview }) => {
  const place = lonelyPlace();
  await publishListings(preview.backend, numberedOffers(12, place));
  await browseFrom(page, place);
  await page.goto('/nearby');
  await page.getByRole('button', { name: /^Cosa/ }).first().focus();
  const bar = await boxOf(page.getByRole('tab', { name: 'Inicio' }));
  for (let stop = 0; stop < 16; stop++) {
    await page.keyboard.press('Tab');
    const { y, height } = await boxOf(grid(page).locator(':focus'));
    expect(y + height).toBeLessThanOrEqual(bar.y);
  }
});

test('for a mouse, a list is read again when its window gets the focus', async ({
  page,
  preview,
}) => {
  await logIn(page, await createPerson(preview));
  const isList = /rest\/v1\/listing_favorites/;
  await Promise.all([page.waitForResponse(isList), page.goto('/favorites')]);
  await expect(page.getByText(/favoritos/i).nth(1)).toBeVisible();
  const reread = page.waitForRequest(isList);
  await page.evaluate("dispatchEvent(new Event('blur')), dispatchEvent(new Event('focus'))");
  expect((await reread).method()).toBe('GET');
});

test.describe('with a finger', () => {
  test.use({ hasTouch: true });

  // However slow the machine is, the second tap comes soon after the first.
  const stopClock = (page: Page) =>
    page.evaluate(() => {
      const now = Date.now();
      Date.now = () => now;
    });

  test('a double tap that closes a photo does not accept the offer below it', async ({
    page,
    preview,
  }) => {
    const { seller, conversationId, offer } = await arrangeTrade(preview);
    const thread = await openThread(page, seller, conversationId);
    await thread.attachPhotos(await fileOf(drawing(400, 300, QUARTERS)));
    await button(page.getByRole('dialog'), 'Enviar').click();
    await expect(thread.photos.locator('img[src^="http"]')).toBeVisible();
    await offer();
    await button(page, 'Aceptar').click({ trial: true });
    const { x, y, width, height } = await boxOf(button(page, 'Aceptar'));
    const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2);

    await thread.photos.click();
    await button(page, 'Guardar imagen').click({ trial: true });
    await stopClock(page);
    await tap();
    await page.getByTestId('image-viewer').waitFor({ state: 'detached' });
    await tap();
    await acceptOffer(page);
  });

  test('a double tap on a link does not follow the one that takes its place', async ({ page }) => {
    await page.goto('/signup');
    const link = page.getByRole('link', { name: 'Iniciar sesión' });
    const { x, y, width, height } = await boxOf(link);
    const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2);
    await stopClock(page);
    await tap();
    await link.waitFor({ state: 'detached' });
    await tap();
    await nextFrames(page, 10);
    await expect(page).toHaveURL('/login');
  });

  test('pulling a feed down reads it anew', async ({ page, preview }) => {
    const place = lonelyPlace();
    const [first, second] = numberedOffers(2, place);
    await publishListings(preview.backend, [first!]);
    await browseFrom(page, place);
    await page.goto('/nearby');
    await card(page, 'Cosa 1').hover();
    await publishListings(preview.backend, [second!]);

    const finger = await putFinger(page, grid(page));
    await finger.move({ y: 180 });
    await expect(page.getByTestId('refreshing')).toBeVisible();
    await finger.lift();
    await expect(card(page, 'Cosa 2')).toBeVisible();
    await expect(page.getByTestId('refreshing')).toHaveCount(0);
  });
});
