import type { Page } from '@playwright/test';

import type { Preview } from '../scripts/preview';

import { storeCovers } from './support/feed-covers';
import { numberedOffers, openDevice, publishAs, publishListings } from './support/feed-listings';
import { browseFrom, card, heart, lonelyPlace } from './support/feed-page';
import { tapTwice } from './support/hands';
import { button } from './support/locators';
import { createPerson, logIn } from './support/people';
import { hold } from './support/requests';
import { openForm } from './support/selling';
import { expect, test } from './support/test';

const LOAD_ERROR = 'No pudimos cargar esta sección';

const loadError = (page: Page) => page.getByText(LOAD_ERROR).filter({ visible: true });

/** Ends when the app has fetched the code with this name, asked or not. */
const codeArrived = (page: Page, name: string) =>
  page.waitForFunction(
    (file) => performance.getEntriesByType('resource').some((each) => each.name.includes(file)),
    `/${name}-`,
  );

async function arrive(page: Page, preview: Preview) {
  const place = lonelyPlace();
  const listings = await publishListings(preview.backend, numberedOffers(2, place));
  await storeCovers(preview.backend, listings);
  await browseFrom(page, place);
  await logIn(page, await createPerson(preview));
}

test('a write fails at once, says so, and does not run later', async ({ page, preview }) => {
  await arrive(page, preview);
  await page.goto('/nearby');
  await expect(card(page, 'Cosa 1')).toBeVisible();
  await page.context().setOffline(true);
  await heart(page, 'Cosa 1').click();
  await expect(page.getByRole('alert')).toContainText('No se pudo actualizar el favorito');

  await page.context().setOffline(false);
  await heart(page, 'Cosa 2').click();
  await expect(heart(page, 'Cosa 2')).toHaveAttribute('aria-pressed', 'true');
  await expect(heart(page, 'Cosa 1')).toHaveAttribute('aria-pressed', 'false');
});

test('a tab opens without a network, and its first read goes on when that is back', async ({
  page,
  preview,
}) => {
  await arrive(page, preview);
  await page.goto('/');
  await codeArrived(page, 'nearby');
  await page.waitForLoadState('networkidle');
  await page.context().setOffline(true);
  await page.getByRole('tab', { name: 'Cerca' }).click();
  await expect(page.getByTestId('listing-grid').getByText(LOAD_ERROR)).toBeVisible();
  await page.context().setOffline(false);
  await expect(card(page, 'Cosa 1')).toBeVisible();
});

test('the sheet of categories stays, and goes on when the network is back', async ({
  page,
  preview,
}) => {
  const { form } = await openForm(page, preview);
  const sheet = page.getByRole('dialog');
  await form.row('Categoría').click();
  await expect(sheet.getByText('Muebles')).toBeVisible();
  await page.context().setOffline(true);
  await sheet.getByText('Muebles').click();
  await expect(sheet.getByText(LOAD_ERROR)).toBeVisible();
  await page.context().setOffline(false);
  await sheet.getByText('Comedores y mesas').click();
  await expect(form.row('Categoría')).toContainText('Muebles › Comedores y mesas');
});

test('lists that have failed are read again when they are opened, and while they are open', async ({
  page,
  preview,
}) => {
  const { form } = await openForm(page, preview);
  const sheet = page.getByRole('dialog');
  await page.route(/rest\/v1\/(categories|subcategories|cities)\?/, (route) => route.abort());
  await page.reload();
  for (const label of ['Ciudad', 'Categoría']) {
    await form.row(label).click();
    await expect(sheet.getByText(LOAD_ERROR)).toBeVisible();
    if (label === 'Ciudad') await page.keyboard.press('Escape');
  }

  await page.unrouteAll();
  const answer = await hold(page, /rest\/v1\/subcategories\?/);
  await tapTwice(sheet.getByText('Cómputo'));
  await expect(sheet.getByRole('progressbar')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(sheet).toHaveCount(0);
  answer();
  await form.choose('Ciudad', 'Ciudad de México');
  await form.choose('Categoría', 'Cómputo', 'Laptops');
  await expect(form.row('Categoría')).toContainText('Cómputo › Laptops');
});

for (const isNoticed of [true, false]) {
  const when = isNoticed ? 'when the network is back' : 'by themselves after a stumble';
  test(`photos that failed come ${when}`, async ({ page, preview }) => {
    await arrive(page, preview);
    await page.route('**/media/**', (route) => route.abort());
    await page.goto('/nearby');
    const photo = card(page, 'Cosa 1').locator('..').locator('img');
    await expect(card(page, 'Cosa 1')).toBeVisible();
    await expect(photo).toHaveCount(0);
    await page.context().setOffline(isNoticed);
    await page.unrouteAll();
    await page.context().setOffline(false);
    await expect(photo.first()).toBeVisible();
    await expect(photo.first()).not.toHaveJSProperty('naturalWidth', 0);
  });
}

test('photos that come after their tab was left for a while are seen', async ({
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  const seller = await openDevice(preview.backend, person);
  const listing = await publishAs(preview.backend, seller, { title: 'Silla de pino' });
  await storeCovers(preview.backend, [listing]);
  const release = await hold(page, /media\/.*listing/);
  await logIn(page, person);
  const photo = page.getByRole('button', { name: 'Silla de pino' }).locator('img');
  await photo.waitFor({ state: 'attached' });
  await button(page, 'Publicar').click();
  await expect(page).toHaveURL('/listing/new');
  await page.goBack();
  await expect(page).toHaveURL('/profile');
  release();
  await expect(photo).toHaveJSProperty('complete', true);
  await expect(photo).toHaveCSS('opacity', '1');
});

test('a screen whose code is missing says so inside the app, and opens later', async ({ page }) => {
  await page.goto('/');
  await expect(page.locator('#splash')).toHaveCount(0);
  await page.context().setOffline(true);
  const profileTab = page.getByRole('tab', { name: 'Perfil' });
  await profileTab.click();
  await expect(loadError(page)).toBeVisible();
  await button(page, 'Reintentar').click();
  await button(page, 'Cerrar').click();
  await profileTab.click();
  await expect(loadError(page)).toBeVisible();
  await page.context().setOffline(false);
  await expect(button(page, 'Crear cuenta')).toBeVisible();
});

test("a retry fetches a screen's code again when it was lost on the way", async ({ page }) => {
  await page.route(/\/history-\w+\.js/, (route) => route.abort());
  await page.goto('/history');
  await expect(loadError(page)).toBeVisible();
  await page.unrouteAll();
  await button(page, 'Reintentar').click();
  await expect(page.getByRole('heading', { name: 'Historial' })).toBeVisible();
  await expect(page).toHaveTitle('Historial · Brivola');
});

test('a new version of the app, which lacks this screen’s file, comes with a retry', async ({
  page,
}) => {
  await page.route(/\/history-\w+\.js/, (route) => route.abort());
  await page.goto('/history');
  await expect(loadError(page)).toBeVisible();
  const isNext = page.waitForEvent('load');
  await page.route('/', async (route) => {
    const response = await route.fetch();
    const body = (await response.text()).replaceAll('/entry-', '/entry-next-');
    await route.fulfill({ response, body });
  });
  await button(page, 'Reintentar').click();
  await isNext;
});

test('a late answer about a new version leaves alone who has gone to another tab', async ({
  page,
}) => {
  await page.route(/\/nearby-\w+\.js/, (route) => route.abort());
  await page.goto('/');
  await page.getByRole('tab', { name: 'Cerca' }).click();
  await expect(loadError(page)).toBeVisible();
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  await page.route('/', async (route) => {
    if (route.request().isNavigationRequest()) return route.continue();
    await isAnswered;
    await route.fulfill({ body: '<script src="/entry-next.js">' });
  });
  await button(page, 'Reintentar').click();
  await page.getByRole('tab', { name: 'Inicio' }).click();
  await expect(page).toHaveURL('/');

  const isNext = page.waitForRequest((request) => request.isNavigationRequest());
  const answered = page.waitForResponse('/');
  answer();
  await (await answered).finished();
  await page.getByRole('tab', { name: 'Cerca' }).click();
  await button(page, 'Reintentar').click();
  expect(new URL((await isNext).url()).pathname).toBe('/nearby');
});

test('a sheet whose code is missing says so', async ({ page }) => {
  await page.goto('/nearby');
  const location = page.getByRole('button', { name: /^Ubicación: / });
  await expect(location).toBeVisible();
  await page.context().setOffline(true);
  await location.click();
  await expect(page.getByRole('alert')).toContainText(LOAD_ERROR);
});
