import type { Page } from '@playwright/test';

import type { Preview } from '../scripts/preview';

import { arrangeTrade } from './support/deal-calls';
import { openDevice, publishAs } from './support/feed-listings';
import { card } from './support/feed-page';
import { button } from './support/locators';
import { createPerson, logIn } from './support/people';
import { expect, test } from './support/test';

/** Somebody logs in and looks at a seller. */
async function visitSeller(page: Page, preview: Preview) {
  const person = await createPerson(preview);
  const seller = await openDevice(preview.backend, await createPerson(preview));
  const listing = await publishAs(preview.backend, seller, { title: 'Silla de pino' });
  await logIn(page, person);
  await page.goto(`/user/${seller.userId}`);
  const followerCount = async () => {
    const address = `/rest/v1/profiles?select=follower_count&id=eq.${seller.userId}`;
    return (await seller.call<{ follower_count: number }[]>('GET', address))[0]!.follower_count;
  };
  return { person, seller, listing, followerCount };
}

/** Lets the next write to the table wait until the answer is called. */
async function holdWrite(page: Page, table: string) {
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route(`**/rest/v1/${table}*`, async (route) => {
    if (route.request().method() !== 'GET') await released;
    await route.continue();
  });
  return release;
}

test('both buttons follow together, once, however fast the taps', async ({ page, preview }) => {
  const { listing, followerCount } = await visitSeller(page, preview);
  // The profile's own button stays mounted under the listing.
  const both = (state: string) => page.locator(`[aria-label="Dejar de seguir"]${state}`);
  await page.getByText('Silla de pino').click();
  await expect(page).toHaveURL(`/listing/${listing.id}`);
  await button(page, 'Chatear').waitFor();
  const release = await holdWrite(page, 'user_follows');
  await button(page, 'Seguir').click({ clickCount: 3 });
  await expect(both('[aria-busy=true]')).toHaveCount(2);
  await button(page, 'Dejar de seguir').click();
  release();
  await expect(both('[aria-pressed=true][aria-busy=false]')).toHaveCount(2);
  expect(await followerCount()).toBe(1);
  await expect(page).toHaveURL(`/listing/${listing.id}`);

  await page.goBack();
  await expect(button(page, '1 seguidor')).toBeVisible();
  await button(page, 'Dejar de seguir').click();
  await expect(button(page, 'Seguir')).toBeVisible();
  await expect.poll(followerCount).toBe(0);
});

test('a follow that a block forbids is taken back and explained', async ({ page, preview }) => {
  const { person, seller } = await visitSeller(page, preview);
  await seller.call('POST', '/rest/v1/blocked_users', {
    blocker_id: seller.userId,
    blocked_id: person.id,
  });
  await button(page, 'Seguir').click();
  await expect(page.getByText('No puedes seguir a este usuario.')).toBeVisible();
  await expect(button(page, 'Seguir')).toBeVisible();
});

test('a guest is asked to sign in, and nobody follows themselves', async ({ page, preview }) => {
  const person = await createPerson(preview);
  const seller = await openDevice(preview.backend, person);
  const listing = await publishAs(preview.backend, seller, { title: 'Silla de pino' });
  await page.goto(`/listing/${listing.id}`);
  await button(page, 'Seguir').click();
  await expect(page).toHaveURL('/welcome');

  await logIn(page, person);
  await page.goto(`/listing/${listing.id}`);
  await button(page, 'Editar').waitFor();
  await expect(button(page, 'Seguir')).toHaveCount(0);
});

test("a tile of the seller's rail opens its listing", async ({ page, preview }) => {
  const { seller, listing } = await visitSeller(page, preview);
  const other = await publishAs(preview.backend, seller, { title: 'Mesa de roble' });
  // A photo that fails to load is replaced, also under a press.
  await page.goto(`/listing/${other.id}`, { waitUntil: 'networkidle' });
  await card(page, 'Silla de pino').first().click();
  await expect(page).toHaveURL(`/listing/${listing.id}`);
});

test('a report that fails keeps its text and can be sent again', async ({ page, preview }) => {
  await visitSeller(page, preview);
  const details = page.getByLabel('Detalles (opcional)');
  await button(page, 'Denunciar usuario').click();
  await expect(button(page, 'Enviar denuncia')).toBeDisabled();
  await page.getByText('Fraude o estafa').click();
  await details.fill('Pide depósito');

  await page.route('**/rest/v1/reports*', (route) => route.abort());
  await button(page, 'Enviar denuncia').click();
  await expect(page.getByText('Algo salió mal. Inténtalo de nuevo.')).toBeVisible();
  await expect(details).toHaveValue('Pide depósito');

  await page.unrouteAll();
  await button(page, 'Enviar denuncia').click();
  await expect(page.getByText('Gracias por tu denuncia')).toBeVisible();
  await expect(details).toHaveCount(0);
});

test('a late answer leaves a newly opened sheet alone', async ({ page, preview }) => {
  await visitSeller(page, preview);
  const details = page.getByLabel('Detalles (opcional)');
  const release = await holdWrite(page, 'reports');
  await button(page, 'Denunciar usuario').click();
  await page.getByText('Spam o publicidad').click();
  await details.fill('Primero');
  await button(page, 'Enviar denuncia').click();
  await page.keyboard.press('Escape');
  await expect(details).toHaveCount(0);

  await button(page, 'Denunciar usuario').click();
  await expect(details).toHaveValue('');
  await details.fill('Segundo');
  release();
  await expect(page.getByText('Gracias por tu denuncia')).toBeAttached();
  await expect(details).toHaveValue('Segundo');
  await expect(button(page, 'Enviar denuncia')).toBeDisabled();
});

test('a sale is reported with reasons of its own', async ({ page, preview }) => {
  const { buyer, sell } = await arrangeTrade(preview);
  const saleId = await sell();
  await logIn(page, buyer);
  await page.goto(`/review/${saleId}`);
  await page.getByText('Reportar un problema').click();
  await expect(page.getByText('No recibí el artículo')).toBeVisible();
  await expect(button(page, 'Enviar reporte')).toBeDisabled();
});
