import type { Page } from '@playwright/test';

import { arrangeTrade, createParty } from './support/deal-calls';
import { offerSheet } from './support/deal-steps';
import { offerListing } from './support/listing-page';
import { button } from './support/locators';
import { logIn } from './support/people';
import { hold, watchCalls } from './support/requests';
import { expect, test } from './support/test';

const composer = (page: Page) => page.getByPlaceholder('Escribe un mensaje…');

test('"Chat" starts one conversation, also without the seller’s profile, and finds it again', async ({
  page,
  context,
  preview,
}) => {
  const { address } = await offerListing(preview, { title: 'Bicicleta de ruta' });
  await logIn(page, await createParty(preview, 'Bruno Cano'));
  await page.route(/rest\/v1\/listings\?.*draft_data/, async (route) => {
    const response = await route.fetch();
    const rows: object[] = await response.json();
    await route.fulfill({ response, json: rows.map((row) => ({ ...row, profiles: null })) });
  });
  const views = watchCalls(page, 'record_listing_view');
  await page.goto(address);
  await expect(button(page, 'Chatear')).toBeVisible();
  await expect(button(page, /Ver perfil$/)).toHaveCount(0);
  await expect.poll(() => views.length).toBe(1);

  await context.setOffline(true);
  const failed = page.waitForEvent('requestfailed', (request) =>
    /get_or_create/.test(request.url()),
  );
  await button(page, 'Chatear').click();
  await failed;
  await expect(button(page, 'Chatear')).toBeEnabled();
  await context.setOffline(false);

  const starts = watchCalls(page, 'get_or_create_conversation');
  await button(page, 'Chatear').dblclick();
  await expect(composer(page)).toBeVisible();
  const chat = page.url();
  await page.goBack();
  await expect(page).toHaveURL(address);
  await expect(page.getByText('1 interesado').first()).toBeVisible();
  await button(page, 'Chatear').click();
  await expect(page).toHaveURL(chat);
  expect(starts).toHaveLength(1);
  await page.unrouteAll({ behavior: 'ignoreErrors' });
});

test('a chat that starts after the page was left opens nothing', async ({ page, preview }) => {
  const { address } = await offerListing(preview, { title: 'Patineta' });
  await logIn(page, await createParty(preview, 'Bruno Cano'));
  await page.goto(address);
  const release = await hold(page, /get_or_create_conversation/);
  await button(page, 'Chatear').click();
  await page.getByText('¿Qué estás buscando?').click();
  await expect(page).toHaveURL('/search');
  const reread = page.waitForResponse(/conversations\?.*listing_id/);
  release();
  await reread;
  await page.goBack();
  await expect(page).toHaveURL(address);
});

test('"Chat" finds out that a listing is gone, which then leaves the results too', async ({
  page,
  preview,
}) => {
  const { listing } = await offerListing(preview, { title: 'Zampoña' });
  await logIn(page, await createParty(preview, 'Bruno Cano'));
  await page.goto('/search/results?q=zampona');
  await page.getByText('Zampoña', { exact: true }).click();
  await expect(button(page, 'Chatear')).toBeVisible();
  await preview.sql("update listings set status = 'deleted' where id = $1", listing.id);
  await button(page, 'Chatear').click();
  await expect(page.getByText('Este anuncio ya no está disponible')).toBeVisible();
  await page.goBack();
  await expect(page.getByText('No encontramos resultados')).toBeVisible();
});

test('an offer is checked, refused, sent, and then found under "View offer"', async ({
  page,
  preview,
}) => {
  const { address, listing } = await offerListing(preview, { title: 'Comal', priceMxn: 2000 });
  const setStatus = (status: string) =>
    preview.sql('update listings set status = $2 where id = $1', listing.id, status);
  await logIn(page, await createParty(preview, 'Bruno Cano'));
  await page.goto(address);
  await expect(button(page, 'Oferta')).toBeVisible();
  const release = await hold(page, /rest\/v1\/listings\?.*draft_data/);
  await button(page, 'Oferta').click();
  await setStatus('reserved');
  release();
  // The page learns that it is reserved, and the sheet stays.
  await expect(button(page, 'Oferta')).toHaveCount(0);
  await button(page, 'Enviar oferta').click();
  await expect(page.getByText('Ingresa una oferta válida.')).toBeVisible();
  await offerSheet(page).getByRole('textbox').fill('1,500');
  await expect(page.getByText('Ingresa una oferta válida.')).toBeHidden();

  await button(page, 'Enviar oferta').click();
  await expect(page.getByText('Este artículo ya no está disponible.')).toBeVisible();
  await expect(offerSheet(page).getByRole('textbox')).toHaveValue(/^1,?500$/);

  await setStatus('active');
  const offers = watchCalls(page, 'make_offer');
  await button(page, 'Enviar oferta').dblclick();
  await expect(page).toHaveURL(/\/chat\//);
  await expect(page.getByTestId('message-list')).toContainText('$1,500');
  const chat = page.url();
  await page.goBack();
  await expect(page).toHaveURL(address);
  await button(page, 'Ver oferta').click();
  await expect(page).toHaveURL(chat);
  expect(offers).toHaveLength(1);
});

test('each viewer of a rejected, reserved and sold listing gets their own actions', async ({
  page,
  browser,
  preview,
}) => {
  const trade = await arrangeTrade(preview);
  const address = `/listing/${trade.listing.id}`;
  const ACTIONS = /^(Oferta|Chatear|Ver oferta|Editar|Denunciar publicación|Seguir)$/;
  const actions = (of: Page) => of.getByRole('button', { name: ACTIONS });
  const labels = (of: Page) => () =>
    actions(of).evaluateAll((all) => all.map((each) => each.ariaLabel).sort());

  await trade.offer();
  await trade.onOffer(trade.seller, 'respond_to_offer', { p_accept: false });
  await logIn(page, trade.buyer);
  await page.goto(address);
  await expect.poll(labels(page)).toEqual(['Denunciar publicación', 'Seguir', 'Ver oferta']);

  const other = await browser.newPage();
  await trade.agree();
  await other.goto(address);
  await expect(other.getByText('Este artículo está apartado')).toBeVisible();
  await expect.poll(labels(other)).toEqual(['Denunciar publicación', 'Seguir']);

  await trade.onHandoff(trade.seller, 'mark_handoff_delivered');
  await trade.onHandoff(trade.buyer, 'confirm_handoff_received');
  await logIn(other, trade.seller);
  const views = watchCalls(other, 'record_listing_view');
  await other.goto(address);
  await expect(other.getByText('Este artículo ya se vendió')).toBeVisible();
  await expect.poll(labels(other)).toEqual(['Editar']);
  await button(other, 'Compartir').click();
  await expect(other.getByRole('dialog')).toContainText('WhatsApp');
  await expect(other.getByRole('dialog')).not.toContainText('Denunciar');
  expect(views).toEqual([]);
  await other.close();
});
