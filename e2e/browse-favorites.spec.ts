import type { Page } from '@playwright/test';

import type { Preview } from '../scripts/preview';

import { storeCovers } from './support/feed-covers';
import { numberedOffers, openDevice, publishListings } from './support/feed-listings';
import { browseFrom, card, heart, lonelyPlace } from './support/feed-page';
import { button } from './support/locators';
import { createPerson, logIn } from './support/people';
import { watchCardRedraws } from './support/redraws';
import { hold, watchCalls } from './support/requests';
import { expect, test } from './support/test';

const FAVORITES = '**/rest/v1/listing_favorites*';
const FAILURE = 'No se pudo actualizar el favorito. Inténtalo de nuevo.';

/** Somebody signed in, with four listings near them and a second device. */
async function arrive(page: Page, preview: Preview) {
  const place = lonelyPlace();
  const listings = await publishListings(preview.backend, numberedOffers(4, place));
  await storeCovers(preview.backend, listings);
  const person = await createPerson(preview);
  await browseFrom(page, place);
  await logIn(page, person);
  const { email, password } = person;
  return {
    ids: listings.map(({ id }) => id),
    device: await openDevice(preview.backend, { email, password }),
  };
}

async function dragLeft(page: Page, title: string) {
  await card(page, title).hover({ position: { x: 330, y: 40 } });
  const { x, y } = (await card(page, title).boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(x + 60, y + 40, { steps: 12 });
}

async function swipeLeft(page: Page, title: string) {
  await dragLeft(page, title);
  await page.mouse.up();
}

test('a heart draws one card again, and further taps wait for the first', async ({
  page,
  preview,
}) => {
  const redrawn = await watchCardRedraws(page);
  const { ids, device } = await arrive(page, preview);
  await page.goto('/nearby', { waitUntil: 'networkidle' });
  await expect(card(page, 'Cosa 4')).toBeVisible();
  await page.waitForFunction(() => Array.from(document.images).every((image) => image.complete));

  const answer = await hold(page, FAVORITES);
  await redrawn();
  await heart(page, 'Cosa 2').click();
  await expect(heart(page, 'Cosa 2')).toHaveAccessibleName('Quitar de favoritos. 1 favorito');
  await heart(page, 'Cosa 2').click({ clickCount: 3, force: true });
  answer();
  await expect.poll(device.favoriteIds).toEqual([ids[1]]);
  await expect(heart(page, 'Cosa 2')).toHaveAccessibleName('Quitar de favoritos. 1 favorito');
  expect(await redrawn()).toEqual(['Cosa 2']);
  expect(page.url()).toContain('/nearby');

  await page.route(FAVORITES, (route) => route.abort());
  await heart(page, 'Cosa 1').click();
  await expect(page.getByText(FAILURE)).toBeVisible();
  await expect(heart(page, 'Cosa 1')).toHaveAccessibleName('Agregar a favoritos. 0 favoritos');
});

test.describe('with a finger', () => {
  test.use({ hasTouch: true });

  test('a long press hides a listing until it is undone', async ({ page, preview }) => {
    await arrive(page, preview);
    await page.goto('/nearby');
    const hidden = page.locator('button[aria-label^="Cosa 1,"]');

    const devtools = await page.context().newCDPSession(page);

    async function hide() {
      await hidden.click({ trial: true });
      const { x, y } = (await hidden.boundingBox())!;
      const touchPoints = [{ x: x + 50, y: y + 50 }];
      await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
      await expect(page.getByText('¿Menos como este?')).toBeVisible();
      await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
      await button(page, 'No me interesa').hover();
      const pressed = (await button(page, 'No me interesa').boundingBox())!;
      await button(page, 'No me interesa').click();
      await button(page, 'Deshacer').hover();
      // The second half of a double tap lands where the first did.
      const undo = (await button(page, 'Deshacer').boundingBox())!;
      expect(undo.y + undo.height).toBeLessThanOrEqual(pressed.y);
      await expect(hidden).toHaveCount(0);
    }

    await hide();
    const searches = watchCalls(page, 'search_listings');
    await button(page, 'Deshacer').click();
    await expect(page.getByText('Listo', { exact: true })).toBeHidden();
    await expect(hidden).toBeVisible();
    expect(searches).toEqual([]);
    await hide();
    await page.reload();
    await expect(card(page, 'Cosa 2')).toBeVisible();
    await expect(hidden).toHaveCount(0);
  });
});

test('a swipe removes a favorite; a failure brings it back', async ({ page, preview }) => {
  const { ids, device } = await arrive(page, preview);
  for (const id of ids.slice(0, 2)) await device.favorite(id);
  await page.goto('/favorites');
  const remove = button(page, 'Quitar de favoritos');

  await swipeLeft(page, 'Cosa 2');
  await expect(remove).toHaveCount(1);
  await swipeLeft(page, 'Cosa 1');
  await expect.poll(async () => (await card(page, 'Cosa 2').boundingBox())!.x).toBeGreaterThan(0);
  await expect(remove).toHaveCount(1);

  await page.route(FAVORITES, (route) => route.abort(), { times: 1 });
  await remove.click();
  await expect(page.getByText(FAILURE)).toBeVisible();
  await expect(card(page, 'Cosa 1')).toHaveCount(1);

  await swipeLeft(page, 'Cosa 2');
  await remove.click();
  await expect(card(page, 'Cosa 2')).toHaveCount(0);
  await expect.poll(device.favoriteIds).toEqual([ids[0]]);

  await card(page, 'Cosa 1').click();
  await page.waitForURL(`**/listing/${ids[0]}`);
});

test('keys remove a favorite without a swipe', async ({ page, preview }) => {
  const { ids, device } = await arrive(page, preview);
  for (const id of ids.slice(0, 2)) await device.favorite(id);
  await page.goto('/favorites');
  await card(page, 'Cosa 2').focus();
  const remove = (title: string) => button(page, `Quitar de favoritos: ${title}`);
  for (const stop of [remove('Cosa 2'), card(page, 'Cosa 1'), remove('Cosa 1')]) {
    await page.keyboard.press('Tab');
    await expect(stop).toBeFocused();
  }
  await expect(remove('Cosa 1')).toHaveText('Quitar');
  await page.keyboard.press('Enter');
  await expect.poll(device.favoriteIds).toEqual([ids[1]]);
});

test('the rows below a removed favorite slide into its place', async ({ page, preview }) => {
  const { ids, device } = await arrive(page, preview);
  for (const id of ids.slice(0, 3)) await device.favorite(id);
  await page.goto('/favorites');
  const topOf = async (title: string) => Math.round((await card(page, title).boundingBox())!.y);
  await card(page, 'Cosa 1').click({ trial: true });
  const [gap, below] = [await topOf('Cosa 2'), await topOf('Cosa 1')];

  await page.evaluate(() => {
    const { animate } = Element.prototype;
    Element.prototype.animate = function (frames) {
      return animate.call(this, frames, 600_000);
    };
  });
  await button(page, 'Quitar de favoritos: Cosa 2').press('Enter');
  await expect(card(page, 'Cosa 2')).toHaveCount(0);
  expect(await topOf('Cosa 1')).toBe(below);
  await page.evaluate(() => document.getAnimations().forEach((slide) => slide.finish()));
  expect(await topOf('Cosa 1')).toBe(gap);
});

test('the remove action comes in while the row is still held', async ({ page, preview }) => {
  const { ids, device } = await arrive(page, preview);
  await device.favorite(ids[0]!);
  await page.goto('/favorites');
  await dragLeft(page, 'Cosa 1');
  await expect(page.getByText('Quitar', { exact: true }).locator('..')).toHaveCSS('opacity', '1');
});

test('the history shows the latest first and is cleared after a question', async ({
  page,
  preview,
}) => {
  const { ids, device } = await arrive(page, preview);
  await device.favorite(ids[0]!);
  for (const index of [0, 1, 0]) await device.view(ids[index]!);
  await page.goto('/history');
  await expect(page.getByText(/^Cosa/)).toHaveText(['Cosa 1', 'Cosa 2']);
  await expect(heart(page, 'Cosa 1')).toHaveAccessibleName('Quitar de favoritos. 1 favorito');

  await button(page, 'Borrar historial').click();
  await button(page, 'Cancelar').click();
  await expect(button(page, 'Cancelar')).toHaveCount(0);
  await expect(card(page, 'Cosa 1')).toBeVisible();
  await button(page, 'Borrar historial').click();
  await expect(button(page, 'Cancelar')).toBeVisible();
  await button(page, 'Borrar historial').last().click();
  await expect(page.getByText('Aún no has visto ningún artículo')).toBeVisible();
  await expect(button(page, 'Borrar historial')).toHaveCount(0);
});
