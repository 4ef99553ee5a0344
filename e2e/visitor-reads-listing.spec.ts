import { randomUUID } from 'node:crypto';

import type { Page } from '@playwright/test';

import { arrangeTrade, createParty, rateAs } from './support/deal-calls';
import { browseFrom, card, grid, lonelyPlace, scrollTop } from './support/feed-page';
import { offerListing } from './support/listing-page';
import { button } from './support/locators';
import { logIn } from './support/people';
import { hold, watchCalls } from './support/requests';
import { expect, test } from './support/test';

const FAILED = 'No pudimos cargar esta sección';

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
const photos = (page: Page) => button(page, 'Abrir visor de imágenes');
const text = (page: Page, words: string) => page.getByText(words).filter({ visible: true });

type Events = {
  p_events: { listing_id: string; event_type: string; position?: number; source: string }[];
};

test('from a card the listing stands at once, and nothing moves when the rest arrives', async ({
  page,
  preview,
}) => {
  const place = lonelyPlace();
  const offer = { title: 'Máquina de coser', priceMxn: 1500, originalPriceMxn: 2000, place };
  const { seller } = await offerListing(preview, { ...offer, cover: [600, 700] }, 3);
  const trade = await arrangeTrade(preview, { seller });
  const saleId = await trade.sell();
  await rateAs(trade.buyer, saleId, 4);
  await rateAs(seller, saleId, 5);
  await browseFrom(page, place);
  await logIn(page, trade.buyer);
  await page.goto('/nearby');

  const release = await hold(page, /similar|review_stats|presence|listing_offers|seller_id=eq/);
  await card(page, offer.title).click();
  await expect(heading(page, offer.title)).toBeVisible();
  await expect(text(page, '$1,500 MXN $2,000')).toBeVisible();
  await expect(button(page, 'Cargando…')).toBeDisabled();
  const landmarks = [
    text(page, 'Sofía Vega').first(),
    heading(page, offer.title),
    photos(page).first(),
  ];
  const corners = async () =>
    (await Promise.all(landmarks.map((each) => each.boundingBox()))).map((box) => [box!.x, box!.y]);
  const before = await corners();

  release();
  await expect(text(page, '4.0 · 1 reseña')).toHaveCount(2);
  await expect(button(page, 'Chatear')).toBeVisible();
  await expect(card(page, 'Silla de pino').first()).toBeAttached();
  expect(await corners()).toEqual(before);
  await expect(page).toHaveTitle(new RegExp(offer.title));

  await button(page, 'Volver').click();
  await expect(page).toHaveURL('/nearby');
});

test('a guest with a link sees everything, and is asked to log in for each action', async ({
  page,
  preview,
}) => {
  const { address, listing } = await offerListing(preview, { title: 'Guitarra de Paracho' });
  const events = watchCalls<Events>(page, 'record_recommendation_events');
  const views = watchCalls(page, 'record_listing_view');
  await page.goto(address);
  await expect(page.getByRole('link', { name: 'Abrir en mapas: Plaza central' })).toBeVisible();
  await expect(text(page, 'Reúnete en un lugar público y revisa')).toBeVisible();

  for (const action of ['Oferta', 'Chatear', 'Denunciar publicación']) {
    await button(page, action).click();
    await expect(page).toHaveURL('/welcome');
    await button(page, 'Cerrar').click();
    await expect(page).toHaveURL(address);
  }
  const opened = events
    .flatMap((call) => call.p_events)
    .filter(({ source }) => source !== 'similar');
  expect(opened).toEqual([
    { listing_id: listing.id, event_type: 'detail_view', source: 'listing_detail' },
  ]);
  expect(views).toEqual([]);
  expect(await page.evaluate(() => localStorage['brivola:recent-listings:v1'])).toContain(
    listing.id,
  );

  await page.getByRole('button', { name: /^Ver artículos en / }).click();
  await expect(page).toHaveURL(/\/search\/results\?categoryId=\d+&subcategoryId=\d+$/);
});

test('each photo opens the viewer on itself, which stays when the window turns', async ({
  page,
  preview,
}) => {
  const { address } = await offerListing(preview, { title: 'Vajilla de talavera' }, 6);
  const engine: string[] = [];
  page.on('request', (request) => /canvaskit/.test(request.url()) && engine.push(request.url()));
  await page.goto(address);
  await photos(page).nth(5).click();
  await expect(text(page, '6 de 6')).toBeVisible();
  await page.setViewportSize({ width: 1280, height: 800 });
  await expect(page.getByRole('link', { name: 'Volver a los resultados' })).toBeAttached();
  await expect(text(page, '6 de 6')).toBeVisible();
  await page.keyboard.press('Escape');

  await button(page, '3 de 6').click();
  await expect(button(page, '3 de 6')).toHaveAttribute('aria-pressed', 'true');
  await photos(page).first().click();
  await expect(text(page, '3 de 6')).toBeVisible();
  await page.keyboard.press('Escape');
  await text(page, '+2').click();
  await expect(text(page, '4 de 6')).toBeVisible();
  expect(engine).toEqual([]);
});

test('an old link says that the listing is gone, a failed read that it can be tried again', async ({
  page,
  preview,
}) => {
  const [draft, suspended] = [
    await offerListing(preview, { title: 'Borrador ajeno' }),
    await offerListing(preview, { title: 'De un suspendido' }),
  ];
  await draft.seller.device.call('POST', '/rest/v1/listings', {
    seller_id: draft.seller.id,
    status: 'draft',
  });
  const [{ id: draftId }] = (await preview.sql(
    `select id from listings where seller_id = $1 and status = 'draft'`,
    draft.seller.id,
  )) as [{ id: string }];
  await preview.sql('insert into private.suspensions (user_id) values ($1)', suspended.seller.id);

  for (const id of ['no-es-un-id', randomUUID(), draftId, suspended.listing.id]) {
    await page.goto(`/listing/${id}`);
    await expect(text(page, 'Este anuncio ya no está disponible')).toBeVisible();
  }
  await preview.sql('delete from private.suspensions where user_id = $1', suspended.seller.id);
  await page.route(/rest\/v1\/listings/, (route) => route.abort());
  await page.reload();
  await expect(text(page, FAILED)).toBeVisible();
  await button(page, 'Compartir').click();
  await page.unrouteAll();
  const release = await hold(page, /rest\/v1\/listings/);
  await button(page, 'Reintentar').click();
  await expect(button(page, 'Reintentar')).toHaveAttribute('aria-busy', 'true');
  await expect(text(page, FAILED)).toBeVisible();
  release();
  await expect(heading(page, 'De un suspendido')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await logIn(page, draft.seller);
  await page.goto(`/listing/${draftId}`);
  await expect(page).toHaveURL(`/listing/${draftId}/edit`);
});

test('without a network the page says so, and fills when it is back', async ({
  page,
  context,
  preview,
}) => {
  const place = lonelyPlace();
  await offerListing(preview, { title: 'Primera', place });
  await offerListing(preview, { title: 'Segunda', place });
  await browseFrom(page, place);
  await page.goto('/nearby');
  await card(page, 'Primera').click();
  await expect(heading(page, 'Primera')).toBeVisible();
  await page.goBack();

  await context.setOffline(true);
  await card(page, 'Segunda').click();
  await expect(text(page, FAILED)).toBeVisible();
  await context.setOffline(false);
  await expect(heading(page, 'Segunda')).toBeVisible();
});

test('failing photos and side reads leave the listing usable', async ({ page, preview }) => {
  const { address } = await offerListing(preview, { title: 'Lámpara de pie', priceMxn: 0 }, 2);
  await logIn(page, await createParty(preview, 'Bruno Cano'));
  await page.route(/\.jpg|similar|review_stats|presence|listing_offers|seller_id=eq/, (route) =>
    route.abort(),
  );
  await page.goto(address);
  await expect(button(page, 'Oferta')).toBeVisible();
  await expect(page.getByText('Gratis', { exact: true })).toBeVisible();
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  await expect(text(page, 'Artículos similares')).toHaveCount(0);
  expect((await photos(page).first().boundingBox())!.height).toBeGreaterThan(300);
});

test('similar listings go on page by page, each once, and count as seen', async ({
  page,
  preview,
}) => {
  const { address, listing } = await offerListing(preview, { title: 'Cosa de muestra' });
  await preview.sql(
    `insert into listings (seller_id, title, search_text, status, price_mxn, category_id,
       subcategory_id, condition, city_id, lat, lng)
     select seller_id, 'Cosa ' || number, search_text, status, price_mxn, category_id,
       subcategory_id, condition, city_id, lat, lng
     from listings, generate_series(1, 30) as number where id = $1`,
    listing.id,
  );
  const events = watchCalls<Events>(page, 'record_recommendation_events');
  const asked = watchCalls<{ p_exclude_ids?: string[] }>(page, 'recommend_similar_listings');
  const seen = () =>
    events.flatMap((call) => call.p_events).filter(({ source }) => source === 'similar');
  await page.goto(address);
  await expect.poll(() => seen().length).toBe(12);
  expect(asked).toHaveLength(1);

  await expect(async () => {
    await grid(page).evaluate((list) => (list.scrollTop = list.scrollHeight));
    expect(seen().length).toBeGreaterThanOrEqual(24);
  }).toPass();
  const firstPages = seen().slice(0, 24);
  expect(firstPages.map(({ position }) => position)).toEqual([...Array(24).keys()]);
  expect(new Set(firstPages.map((event) => event.listing_id)).size).toBe(24);
  expect(asked[1]!.p_exclude_ids).toHaveLength(12);

  const other = grid(page).locator('button[aria-label^="Cosa"]').last();
  await other.hover();
  const left = await scrollTop(page);
  await page.mouse.down();
  await page.mouse.up();
  await expect(page).not.toHaveURL(address);
  await page.goBack();
  await expect.poll(() => scrollTop(page)).toBe(left);
});
