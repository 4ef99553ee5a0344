import type { Page } from '@playwright/test';

import { threadOf } from './support/chat';
import { arrangeTrade, callAs, createParty, HOUR, type Party } from './support/deal-calls';
import {
  acceptOffer,
  amountField,
  counterOffer,
  makeOffer,
  offerSheet,
  rateSale,
  takeHandoffStep,
} from './support/deal-steps';
import { watchFeeds } from './support/live-feeds';
import { button, shown } from './support/locators';
import { logIn } from './support/people';
import { hold, loseAnswers } from './support/requests';
import { expect } from './support/test';
import { joinThread, test } from './support/two-browsers';

/** A thread that hears of nothing, as on a poor connection, so that its cards fall behind. */
async function openDeafThread(page: Page, party: Party, conversationId: string) {
  await page.routeWebSocket(/realtime/, () => {});
  await logIn(page, party);
  await page.goto(`/chat/${conversationId}`);
}

test('two people haggle, hand over and rate each other', async ({ page, otherPage, preview }) => {
  test.slow();
  const [buyer, seller] = [page, otherPage];
  const trade = await arrangeTrade(preview);
  const feeds = [`conv:${trade.conversationId}`, `handoff:${trade.conversationId}`];
  const [buyerListens, sellerListens] = [watchFeeds(buyer), watchFeeds(seller)];
  await Promise.all([logIn(buyer, trade.buyer), logIn(seller, trade.seller)]);

  await buyer.goto(`/listing/${trade.listing.id}`);
  await makeOffer(buyer, '700');
  await seller.goto('/chats');
  await shown(seller, 'Bruno Cano').click();
  await Promise.all([buyerListens(...feeds), sellerListens(...feeds)]);
  await expect(shown(seller, '30% abajo del precio publicado')).toBeVisible();
  await expect(button(buyer, 'Aceptar')).toHaveCount(0);
  await counterOffer(seller, '850');
  await expect(shown(buyer, '$850')).toBeVisible();
  await expect(button(buyer, 'Retirar oferta')).toHaveCount(0);
  await acceptOffer(buyer);
  await expect(shown(seller, 'Entrega por acordar · $850')).toBeVisible();

  await takeHandoffStep(seller, 'Marcar entregado');
  await expect(shown(buyer, 'El vendedor marcó la entrega')).toBeVisible();
  await takeHandoffStep(buyer, 'Confirmar recibido');
  await expect(shown(seller, 'Califica a Bruno Cano')).toBeVisible();
  await expect(shown(seller, /Artículo vendido/)).toBeVisible();

  await rateSale(buyer, { stars: 4, comment: 'Todo como en las fotos' });
  await expect(shown(buyer, /^Se hará pública/)).toBeVisible();
  await expect(shown(seller, 'Podrás verla cuando tú también califiques.')).toBeVisible();
  await expect(shown(seller, /^Quedan 7 días/)).toBeVisible();
  await expect(seller.getByText('Todo como en las fotos')).toHaveCount(0);

  await rateSale(seller, { stars: 5, comment: 'Llegó puntual' });
  await expect(shown(seller, 'Todo como en las fotos')).toBeVisible();
  await expect(shown(buyer, 'Llegó puntual')).toBeVisible();
  await expect(shown(buyer, /^Se hará pública/)).toHaveCount(0);

  await Promise.all([buyer.goBack(), seller.goBack()]);
  await expect(shown(buyer, 'Este artículo ya se vendió')).toBeVisible();
  await expect(button(buyer, /Ver perfil$/).last()).toContainText('4.0');
  await expect(shown(seller, 'Tú: Calificación')).toBeVisible();
  await seller.goto('/my-listings');
  await expect(seller.getByRole('tab', { name: 'Vendidos (1)' })).toBeVisible();
  await buyer.goto('/transactions');
  await expect(buyer.getByRole('tab', { name: 'Compras (1)' })).toBeVisible();
  await expect(button(buyer, /^Silla de pino · Vendedor: Sofía Vega/)).toContainText('$850');
  await expect(shown(buyer, '5 · Sofía Vega te calificó')).toBeVisible();
});

test('offers are declined and withdrawn, and a deal is called off', async ({
  page: buyer,
  otherPage: seller,
  preview,
}) => {
  test.slow();
  const trade = await arrangeTrade(preview);
  await Promise.all([
    joinThread(buyer, trade.buyer, trade.conversationId),
    joinThread(seller, trade.seller, trade.conversationId),
  ]);

  await makeOffer(buyer, '500');
  await button(seller, 'Rechazar').dblclick();
  await expect(shown(buyer, 'Oferta de $500 rechazada')).toBeVisible();
  await expect(shown(seller, 'Oferta de $500 rechazada')).toBeVisible();
  await expect(shown(seller, 'Esa oferta ya se resolvió.')).toHaveCount(0);

  await makeOffer(buyer, '600');
  await expect(button(seller, 'Aceptar')).toBeVisible();
  await button(buyer, 'Retirar oferta').click();
  await expect(shown(seller, 'Oferta de $600 retirada')).toBeVisible();
  await expect(button(seller, 'Aceptar')).toHaveCount(0);

  await button(buyer, 'Oferta').click();
  await button(buyer, /^Comprar al precio publicado/).dblclick();
  await acceptOffer(seller);
  await takeHandoffStep(buyer, 'Cancelar compraventa');
  await expect(shown(seller, 'Se liberó el apartado de $1,000')).toBeVisible();
  await expect(button(seller, 'Marcar entregado')).toHaveCount(0);
  await expect(button(buyer, 'Oferta')).toBeVisible();
});

test('an amount is sent as the field shows it', async ({ page, preview }) => {
  const { buyer, listing, conversationId } = await arrangeTrade(preview);
  await joinThread(page, buyer, conversationId);
  await preview.sql('update listings set price_mxn = 950 where id = $1', listing.id);
  await button(page, 'Oferta').click();
  await expect(button(page, /^Comprar al precio publicado/)).toContainText('$950');
  const paste = async (text: string) => {
    await amountField(page).clear();
    await page.keyboard.insertText(text);
  };

  for (const unusable of ['', '0', '10000001', 'gratis']) {
    await paste(unusable);
    await button(page, 'Enviar oferta').click();
    await expect(offerSheet(page).getByRole('alert')).toHaveText('Ingresa una oferta válida.');
  }
  for (const [pasted, kept] of [
    ['1,500', '1500'],
    // Until the field is left.
    ['15.50', '15.50'],
    ['$10,000,000', '10000000'],
    ['12345678901', '123456789'],
    ['$1 500', '1500'],
  ] as const) {
    await paste(pasted);
    await expect(amountField(page)).toHaveValue(kept);
  }

  await page.context().setOffline(true);
  await amountField(page).press('Enter');
  await expect(offerSheet(page).getByRole('alert')).toHaveText(/^No se pudo enviar la oferta/);
  await page.context().setOffline(false);
  await amountField(page).press('Enter');
  await expect(page.getByTestId('message-list').getByText('$1,500')).toHaveCount(1);
});

test('an offer runs out under the eyes of both, and another is made', async ({
  page: buyer,
  otherPage: seller,
  preview,
}) => {
  test.slow();
  const trade = await arrangeTrade(preview);
  const both = [buyer, seller];
  await trade.offer();
  await trade.age(48 * HOUR - 1800);
  await Promise.all([
    joinThread(buyer, trade.buyer, trade.conversationId),
    joinThread(seller, trade.seller, trade.conversationId),
  ]);
  for (const page of both) await expect(shown(page, /^Vence en 2\d min$/)).toBeVisible();

  await trade.age(1800);
  for (const [page, lateAction] of [
    [seller, 'Aceptar'],
    [buyer, 'Retirar oferta'],
  ] as const) {
    await expect(shown(page, 'Vencida')).toBeVisible();
    await expect(button(page, lateAction)).toHaveCount(0);
  }
  await makeOffer(buyer, '900');
  await acceptOffer(seller);
});

test('an offer whose time is up makes room for another at once', async ({ page, preview }) => {
  const trade = await arrangeTrade(preview);
  await trade.offer();
  await trade.age(48 * HOUR, false);
  await openDeafThread(page, trade.buyer, trade.conversationId);
  await button(page, 'Retirar oferta').click();
  await expect(shown(page, 'Esa oferta venció. Haz una nueva.')).toBeVisible();
  await makeOffer(page, '900');
  await expect(shown(page, 'Vencida')).toBeVisible();
});

test('who acts on a card that has fallen behind is told so and catches up', async ({
  page,
  preview,
}) => {
  const trade = await arrangeTrade(preview);
  await trade.offer(500);
  await openDeafThread(page, trade.seller, trade.conversationId);
  await expect(button(page, 'Aceptar')).toBeVisible();
  await trade.onOffer(trade.buyer, 'withdraw_offer');
  await trade.offer(900);

  await button(page, 'Aceptar').click();
  await expect(shown(page, 'Esa oferta ya se resolvió.')).toBeVisible();
  await expect(shown(page, 'Oferta de $500 retirada')).toBeVisible();
  await expect(shown(page, '$900')).toBeVisible();

  // The next card takes it away. Without feeds it comes when the app is taken up again.
  await expect(page.getByRole('alert')).toHaveCount(1);
  await trade.onOffer(trade.buyer, 'withdraw_offer');
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(shown(page, 'Oferta de $900 retirada')).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
});

test('while one buyer has an item on hold, the others learn when it is free again', async ({
  page: buyer,
  otherPage: seller,
  preview,
}) => {
  test.slow();
  const trade = await arrangeTrade(preview);
  await trade.offer();
  await openDeafThread(seller, trade.seller, trade.conversationId);
  await joinThread(buyer, trade.buyer, trade.conversationId);
  const third = await createParty(preview, 'Tere Luna');
  const held = await arrangeTrade(preview, { ...trade, buyer: third });
  await held.agree();

  await button(seller, 'Aceptar').click();
  await expect(shown(seller, /^Este artículo está apartado/)).toBeVisible();
  await threadOf(seller).say('Está apartado');
  await expect(seller.getByRole('alert')).toHaveCount(0);
  await button(buyer, 'Retirar oferta').click();
  await expect(button(buyer, 'Retirar oferta')).toHaveCount(0);
  await expect(button(buyer, 'Oferta')).toHaveCount(0);

  await held.onHandoff(third, 'cancel_handoff');
  await threadOf(seller).say('Ya está libre otra vez');
  await expect(button(buyer, 'Oferta')).toBeVisible();
});

test('a buyer whom a third person outran learns that the item is gone', async ({
  page,
  preview,
}) => {
  const { buyer, seller, listing, conversationId } = await arrangeTrade(preview);
  await openDeafThread(page, buyer, conversationId);
  await button(page, 'Oferta').click();

  const third = await createParty(preview, 'Tere Luna');
  await callAs(third, 'make_offer', { p_listing_id: listing.id, p_amount_mxn: 1000 });
  const [offer] = await third.device.call<{ id: string }[]>('GET', '/rest/v1/listing_offers');
  await callAs(seller, 'respond_to_offer', { p_offer_id: offer!.id, p_accept: true });

  await button(page, /^Comprar al precio publicado/).click();
  await expect(shown(page, 'Este artículo ya no está disponible.')).toBeVisible();
  await button(page, 'Cancelar').click();
  await expect(offerSheet(page)).toHaveCount(0);
  await expect(button(page, 'Oferta')).toHaveCount(0);
});

test('a counteroffer cannot be accepted once a third person has bought', async ({
  page,
  preview,
}) => {
  const trade = await arrangeTrade(preview);
  await trade.offer(500);
  await trade.onOffer(trade.seller, 'counter_offer', { p_amount_mxn: 900 });
  await openDeafThread(page, trade.buyer, trade.conversationId);
  await expect(button(page, 'Aceptar')).toBeVisible();
  const third = await createParty(preview, 'Tere Luna');
  await (await arrangeTrade(preview, { ...trade, buyer: third })).sell();

  await button(page, 'Aceptar').click();
  await expect(shown(page, 'Este artículo ya no está disponible.')).toBeVisible();
  await expect(button(page, 'Aceptar')).toHaveCount(0);
});

test('whoever leaves before a failure hears of it', async ({ page, preview }) => {
  const trade = await arrangeTrade(preview);
  await trade.offer();
  await logIn(page, trade.seller);
  await page.goto('/chats');
  await shown(page, 'Bruno Cano').click();

  const fail = await hold(page, /respond_to_offer/, 'abort');
  await button(page, 'Aceptar').click();
  await page.goBack();
  await expect(page).toHaveURL('/chats');
  fail();
  await expect(shown(page, /^No se pudo enviar la oferta/)).toBeVisible();
});

test('a step whose answer is lost does not count as failed', async ({ page, preview }) => {
  const trade = await arrangeTrade(preview);
  await trade.offer();
  await joinThread(page, trade.seller, trade.conversationId);
  await loseAnswers(page, /rpc\/(respond_to_offer|mark_handoff_delivered)/);
  await acceptOffer(page);
  await takeHandoffStep(page, 'Marcar entregado');
  await expect(shown(page, 'Entrega marcada · $800')).toBeVisible();
  await expect(page.getByText(/^No (se pudo|pudimos)/)).toHaveCount(0);
});

test('what arrived as the network broke off is no failure once it is back', async ({
  page,
  preview,
}) => {
  const trade = await arrangeTrade(preview);
  await trade.offer();
  await openDeafThread(page, trade.seller, trade.conversationId);
  await loseAnswers(page, /rpc\/respond_to_offer/, {
    accident: () => page.context().setOffline(true),
  });
  await button(page, 'Aceptar').click();
  await expect(shown(page, /^No se pudo enviar la oferta/)).toBeVisible();
  await page.context().setOffline(false);
  await expect(shown(page, 'Oferta aceptada')).toBeVisible();
  await expect(shown(page, /^No se pudo enviar la oferta/)).toHaveCount(0);
});

for (const { first, as, late, told } of [
  {
    first: ['seller', 'mark_handoff_delivered'],
    as: 'buyer',
    late: 'Cancelar compraventa',
    told: 'El vendedor marcó la entrega',
  },
  {
    first: ['buyer', 'cancel_handoff'],
    as: 'seller',
    late: 'Marcar entregado',
    told: 'La compraventa se canceló',
  },
] as const) {
  test(`a ${as} who is late with "${late}" is told: "${told}"`, async ({ page, preview }) => {
    const trade = await arrangeTrade(preview);
    await trade.agree();
    await openDeafThread(page, trade[as], trade.conversationId);
    await expect(button(page, late)).toBeVisible();
    const [party, step] = first;
    await trade.onHandoff(trade[party], step);

    await takeHandoffStep(page, late);
    await expect(page.getByTestId('toast-runtime')).toContainText(told);
    // Nothing invites to try again, as the next button confirms a receipt.
    await expect(page.getByText(/Inténtalo de nuevo/)).toHaveCount(0);
  });
}
