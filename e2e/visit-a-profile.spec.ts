import { randomUUID } from 'node:crypto';

import type { Page } from '@playwright/test';

import type { Preview } from '../scripts/preview';

import { arrangeTrade, createParty, rateAs, type Party } from './support/deal-calls';
import { button } from './support/locators';
import { createPerson, logIn } from './support/people';
import { watchCalls } from './support/requests';
import { expect, test } from './support/test';

const LOAD_ERROR = 'No pudimos cargar esta sección';

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });

/** A seller with a verified phone, one sale and its review. */
async function reviewedSeller(preview: Preview) {
  const { seller, buyer, listing, sell } = await arrangeTrade(preview);
  const saleId = await sell();
  await rateAs(buyer, saleId, 5, 'Todo perfecto');
  await rateAs(seller, saleId, 4);
  await preview.sql('update profiles set phone_verified_at = now() where id = $1', seller.id);
  return { seller, buyer, listing, address: `/user/${seller.id}` };
}

/** "Cosa 1" is the newest. */
const addListings = (preview: Preview, { id }: Party, count: number) =>
  preview.sql(
    `insert into listings (seller_id, title, status, price_mxn, category_id, condition, created_at)
     select $1, 'Cosa ' || n, 'sold', n, (select min(id) from categories), 'good',
       now() - n * interval '1 hour'
     from generate_series(1, $2::int) as n`,
    id,
    count,
  );

const follow = (follower: Party, { id }: Party) =>
  follower.device.call('POST', '/rest/v1/user_follows', {
    follower_id: follower.id,
    following_id: id,
  });

test('a guest, a member and the owner each get their own buttons', async ({ page, preview }) => {
  const { seller, buyer, listing, address } = await reviewedSeller(preview);
  const actions = page.getByRole('button', {
    name: /^(Compartir perfil|Denunciar usuario|Bloquear usuario|Seguir|Editar perfil)$/,
  });
  const activityCalls = watchCalls(page, 'get_public_profile_activity');

  await page.goto(address);
  await expect(page.getByText('100% positivas (1)')).toBeVisible();
  await expect(page.getByText('Teléfono verificado')).toBeVisible();
  await expect(actions).toHaveCount(1);
  await tab(page, 'Reseñas 1').press('Enter');
  await expect(page.getByText('Todo perfecto')).toBeVisible();
  await expect(tab(page, 'Reseñas 1')).toBeFocused();
  expect(activityCalls).toEqual([]);
  await tab(page, 'Actividad').click();
  await page.getByText('Recibió una reseña de Bruno Cano').click();
  await expect(page).toHaveURL(`/listing/${listing.id}`);

  await logIn(page, buyer);
  await page.goto(address);
  await expect(actions).toHaveCount(4);
  await button(page, 'Bloquear usuario').click();
  await page.getByRole('button').getByText('Bloquear usuario').click();
  await button(page, 'Desbloquear').click();
  await expect(actions).toHaveCount(4);

  await page.evaluate(() => localStorage.clear());
  await logIn(page, seller);
  await expect(button(page, 'Calificación: 5.0 (1)')).toBeVisible();
  await expect(button(page, 'Ventas, 1')).toBeVisible();
  await button(page, 'Reseñas, 1').click();
  await expect(tab(page, 'Escritas')).toBeVisible();
  await expect(actions).toHaveCount(2);
  await button(page, '0 seguidores').click();
  await expect(page).toHaveURL('/follows?tab=followers');
});

test('the profile stands whichever read fails', async ({ page, preview }) => {
  const { buyer, address } = await reviewedSeller(preview);
  await logIn(page, buyer);
  async function openWithout(read: RegExp, query = '') {
    await page.unrouteAll();
    await page.route(read, (route) => route.fulfill({ status: 400, json: { message: 'broken' } }));
    await page.goto(address + query);
  }
  async function retry() {
    await expect(page.getByText(LOAD_ERROR)).toBeVisible();
    await page.unrouteAll();
    await button(page, 'Reintentar').click();
  }

  await openWithout(/v1\/listings\?/);
  await expect(page.getByText(LOAD_ERROR)).toBeVisible();
  await expect(tab(page, 'Anuncios')).toBeVisible();
  await retry();
  await expect(tab(page, 'Anuncios 1')).toBeVisible();

  await openWithout(/v1\/profiles\?.*profile_interests/);
  await expect(button(page, 'Denunciar usuario')).toBeVisible();
  await retry();
  await expect(page.getByText('Silla de pino')).toBeVisible();

  await openWithout(/get_public_profile_activity/, '?tab=activity');
  await retry();
  await expect(page.getByText('Vendió un artículo')).toBeVisible();

  for (const [read, stays] of [
    [/get_public_profile_summary/, '100% positivas (1)'],
    [/profile_review_stats/, 'Teléfono verificado'],
    [/v1\/user_presence/, 'Teléfono verificado'],
    [/blocked_users/, 'Teléfono verificado'],
  ] as const) {
    const failed = page.waitForResponse(read);
    await openWithout(read);
    await failed;
    await expect(page.getByText(stays)).toBeVisible();
    await expect(page.getByText('Silla de pino')).toBeVisible();
    await expect(button(page, 'Bloquear usuario')).toBeVisible();
  }

  await page.context().setOffline(true);
  await tab(page, 'Actividad').click();
  await expect(page.getByText(LOAD_ERROR)).toBeVisible();
  await page.context().setOffline(false);
  await expect(page.getByText('Vendió un artículo')).toBeVisible();
});

test('a profile keeps its place from tab to tab, and stays through a follow that fails', async ({
  page,
  preview,
}) => {
  const { seller, buyer, address } = await reviewedSeller(preview);
  await addListings(preview, seller, 6);
  await logIn(page, buyer);
  await page.goto(address);
  await expect(page.getByText('Silla de pino')).toBeVisible();
  const height = async () => Math.round((await tab(page, 'Actividad').boundingBox())!.y);
  const atTop = await height();
  const bar = page.getByTestId('profile-bar');
  await expect(bar).toHaveCSS('opacity', '0');
  await tab(page, 'Actividad').hover();
  await page.mouse.wheel(0, 120);
  await expect.poll(height).toBe(atTop - 120);
  for (const name of ['Actividad', 'Reseñas 1', 'Anuncios 7']) {
    await tab(page, name).click();
    await expect(tab(page, name)).toHaveAttribute('aria-selected', 'true');
    await expect.poll(height).toBe(atTop - 120);
    await expect(bar).toHaveCSS('opacity', '1');
  }
  // Each list tells how far it is scrolled.
  for (const name of ['Actividad', 'Reseñas 1', 'Anuncios 7']) {
    await tab(page, name).click();
    await expect(tab(page, name)).toHaveAttribute('aria-selected', 'true');
    await page.mouse.wheel(0, -120);
    await expect(bar).toHaveCSS('opacity', '0');
    await page.mouse.wheel(0, 120);
    await expect(bar).toHaveCSS('opacity', '1');
  }

  let failedReads = 0;
  await page.route(/rest\/v1/, (route) => {
    if (/profiles\?.*interest/.test(route.request().url())) failedReads += 1;
    return route.abort();
  });
  await button(page, 'Seguir').click();
  await expect(page.getByText('No se pudo actualizar. Inténtalo de nuevo.')).toBeVisible();
  await expect.poll(() => failedReads).toBeGreaterThanOrEqual(2);
  await expect(page.getByText(LOAD_ERROR)).toHaveCount(0);
  await expect(button(page, 'Seguir')).toBeVisible();
});

test('an old link to a person or a sale blames no connection', async ({ page }) => {
  for (const [address, says] of [
    [`/user/${randomUUID()}`, 'Página no encontrada'],
    ['/user/cortado', 'Página no encontrada'],
    [`/sale/${randomUUID()}`, 'Esta calificación no está disponible.'],
  ] as const) {
    await page.goto(address);
    await expect(page.getByText(says)).toBeVisible();
    await expect(button(page, /^(Reintentar|Compartir perfil)$/)).toHaveCount(0);
  }
});

test('500 listings and the longest names fit a small phone', async ({ page, preview }) => {
  const seller = await createParty(preview, 'W'.repeat(60));
  await page.setViewportSize({ width: 360, height: 740 });
  await page.goto(`/user/${seller.id}`);
  await expect(page.getByText('Aún no hay anuncios')).toBeVisible();
  await expect(tab(page, 'Anuncios 0')).toBeVisible();

  await addListings(preview, seller, 500);
  const username = `w${seller.id.slice(0, 8)}`.padEnd(24, 'w');
  await seller.device.call('PATCH', `/rest/v1/profiles?id=eq.${seller.id}`, {
    username,
    bio: 'M'.repeat(160),
  });
  await page.reload();
  await expect(tab(page, 'Anuncios 500')).toBeVisible();
  for (const text of ['W'.repeat(60), `@${username}`, 'M'.repeat(160)]) {
    const { x, width } = (await page.getByText(text).boundingBox())!;
    expect(x + width).toBeLessThanOrEqual(360);
  }
  await expect(async () => {
    await page.getByTestId('listing-grid').evaluate((grid) => grid.scrollBy(0, 1e6));
    await expect(page.getByText('Cosa 500', { exact: true })).toBeVisible({ timeout: 150 });
  }).toPass({ intervals: [50] });

  await page.goto(`/user/${seller.id}?tab=activity`);
  // The button moves down until the list has drawn its whole page.
  await expect(page.getByText('Cosa 20', { exact: true })).toBeAttached();
  await button(page, 'Cargar más actividad').click();
  await expect(page.getByText('Cosa 21', { exact: true })).toBeAttached();
});

test("somebody's lists are browsed until they make them private", async ({ page, preview }) => {
  const [sofia, bruno, vale] = [
    await createParty(preview, 'Sofía Vega'),
    await createParty(preview, 'Bruno Cano'),
    await createParty(preview, 'Vale Ruiz'),
  ];
  await follow(bruno, sofia);
  await follow(vale, sofia);
  await logIn(page, vale);
  await page.goto(`/user/${sofia.id}`);
  await button(page, '2 seguidores').click();
  await expect(tab(page, 'Seguidores (2)')).toHaveAttribute('aria-selected', 'true');
  await expect(button(page, 'Vale Ruiz')).toBeVisible();
  // One's own row has none.
  await button(page, 'Seguir').click();
  await expect(button(page, 'Dejar de seguir')).toHaveAttribute('aria-busy', 'false');
  await tab(page, 'Siguiendo (0)').click();
  await expect(page.getByText('Aún no sigue a nadie')).toBeInViewport();

  await preview.sql('insert into privacy_preferences values ($1, false)', sofia.id);
  await page.reload();
  await expect(page.getByText('Estas listas no son públicas').first()).toBeVisible();
  await expect(tab(page, 'Seguidores (2)')).toBeVisible();

  await page.goto('/profile');
  await button(page, 'Siguiendo, 2').click();
  await button(page, 'Bruno Cano').click();
  await expect(page).toHaveURL(`/user/${bruno.id}`);
});

test('the own tab tells of a failed load and offers a first listing', async ({ page, preview }) => {
  await page.route(/get_my_profile_overview/, (route) => route.fulfill({ json: [] }));
  await logIn(page, await createPerson(preview));
  await expect(page.getByText(LOAD_ERROR)).toBeVisible();
  await expect(button(page, 'Configuración')).toBeVisible();
  await page.unrouteAll();
  await button(page, 'Reintentar').click();
  await expect(page.getByText('Sin ciudad')).toBeVisible();
  await expect(page.getByText('Cola de denuncias')).toHaveCount(0);
  await button(page, 'Publicar un artículo').last().click();
  await expect(page).toHaveURL('/listing/new');
});

test('a guest reads the documents by their addresses', async ({ page }) => {
  for (const [address, heading] of [
    ['/legal/terms', '12. Ley aplicable y contacto'],
    ['/legal/privacy', '5. Tus derechos'],
    ['/legal/ai', 'Aviso de Inteligencia Artificial'],
    ['/legal/delete-account', 'Qué se borra'],
    ['/support', 'Centro de ayuda'],
  ] as const) {
    await page.goto(address);
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
  }
});
