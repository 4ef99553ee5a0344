import type { Page } from '@playwright/test';

import { arrangeTrade, createParty } from './support/deal-calls';
import {
  caseRow,
  decideAppeal,
  fileReport,
  openCase,
  pressAndConfirm,
  sendAppeal,
  takeDesk,
} from './support/desk';
import { button, question, shown } from './support/locators';
import { logIn } from './support/people';
import { loseAnswers } from './support/requests';
import { newWord } from './support/search-page';
import { expect } from './support/test';
import { test as withTwoBrowsers } from './support/two-browsers';

/** `page` is whoever reports, `otherPage` whoever is reported; the bystander has no account. */
const test = withTwoBrowsers.extend<{ desk: Page; bystander: Page }>({
  desk: async ({ browser, preview }, provide) => {
    const page = await browser.newPage({ viewport: { width: 1280, height: 900 } });
    await takeDesk(page, preview);
    await provide(page);
    await page.close();
  },
  bystander: async ({ browser }, provide) => {
    const page = await browser.newPage();
    await provide(page);
    await page.close();
  },
});

const UNREADABLE = /Este anuncio ya no está disponible|No pudimos cargar esta sección/;

async function expectOn(page: Page, address: string, ...texts: (string | RegExp)[]) {
  await page.goto(address);
  for (const text of texts) {
    await expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible();
  }
}

test('a listing is reported and removed; one appeal is denied, the next granted', async ({
  page,
  otherPage: sellerPage,
  desk,
  bystander,
  preview,
}) => {
  const title = `Navaja ${newWord()}`;
  const { seller, buyer, listing } = await arrangeTrade(preview, { title });
  const address = `/listing/${listing.id}`;
  await Promise.all([logIn(page, buyer), logIn(sellerPage, seller)]);
  await page.goto(address);
  await fileReport(page, 'Denunciar publicación', 'Artículo prohibido', 'Es un arma');

  await button(desk, /Cola de denuncias/).click();
  await shown(desk, 'Bajo').click();
  await expect(caseRow(desk, title)).toHaveCount(0);
  await shown(desk, 'Alto').first().click();
  await caseRow(desk, title).click();
  await expect(shown(desk, 'Es un arma')).toBeVisible();
  await pressAndConfirm(desk, 'Retirar publicación');
  await expect(shown(desk, 'Retirado')).toBeVisible();
  await button(desk, 'Marcar como resuelta').click();
  await expect(button(desk, /^(Marcar|Retirar)/)).toHaveCount(0);
  await desk.goBack();
  await expect(button(desk, 'Ver apelaciones')).toBeVisible();
  await expect(caseRow(desk, title)).toHaveCount(0);

  await expectOn(page, '/notifications', 'tomamos medidas');
  await expectOn(bystander, address, UNREADABLE);
  await expectOn(sellerPage, '/notifications', `Retiramos ${title}`);

  await sellerPage.goto(`${address}/edit`);
  await sendAppeal(sellerPage, 'Es de juguete, de plástico');
  await decideAppeal(desk, title, 'Rechazar apelación', 'Parece de verdad');
  await expectOn(sellerPage, '/account-status', 'Todo en orden', 'Sin cambios', 'Parece de verdad');
  await expectOn(bystander, address, UNREADABLE);

  await sellerPage.goto(`${address}/edit`);
  await sendAppeal(sellerPage, 'Tengo la caja del juguete');
  await decideAppeal(desk, title, 'Aceptar apelación');
  await expectOn(sellerPage, '/notifications', 'revertimos la decisión', 'la decisión se mantiene');
  await expectOn(bystander, address, title);
});

test('a person is reported and suspended; one appeal is denied, the next granted', async ({
  page,
  otherPage: sellerPage,
  desk,
  bystander,
  preview,
}) => {
  const name = `Sofía ${newWord()}`;
  const seller = await createParty(preview, name);
  const { buyer, listing, conversationId } = await arrangeTrade(preview, { seller });
  await Promise.all([logIn(page, buyer), logIn(sellerPage, seller)]);
  await page.goto(`/user/${seller.id}`);
  await fileReport(page, 'Denunciar usuario', 'Fraude o estafa', 'Pide depósito');

  await openCase(desk, '', name);
  await shown(desk, 'Sin fecha de término').click();
  await button(desk, 'Suspender usuario').click();
  await expect(question(desk)).toContainText('¿Suspender esta cuenta sin fecha de término?');
  await button(question(desk), 'Suspender usuario').click();
  await expect(button(desk, 'Levantar suspensión')).toBeVisible();
  await expectOn(bystander, `/listing/${listing.id}`, UNREADABLE);

  await sellerPage.goto(`/chat/${conversationId}`);
  await sellerPage.getByPlaceholder('Escribe un mensaje…').fill('Hola');
  await button(sellerPage, /^Enviar/).click();
  await expect(sellerPage.getByText('Tu cuenta está suspendida y no puede')).toBeVisible();
  await sellerPage.goto('/notifications');
  await sellerPage.getByText('Cuenta suspendida').click();
  await expect(shown(sellerPage, 'Motivo: Fraude o estafa')).toBeVisible();
  await expect(shown(sellerPage, 'Sin fecha de término')).toBeVisible();

  const [first, second] = [`No fui yo ${newWord()}`, `Fue mi primo ${newWord()}`];
  await sendAppeal(sellerPage, first);
  await expect(shown(sellerPage, 'Ya tienes una apelación en revisión.')).toBeVisible();
  await openCase(desk, '/appeals', first);
  await expect(shown(desk, 'Pide depósito')).toBeVisible();
  await decideAppeal(desk, first, 'Rechazar apelación');
  await expectOn(sellerPage, '/account-status', 'Tu cuenta está suspendida', 'Sin cambios');

  await loseAnswers(sellerPage, /submit_appeal/, { times: 1 });
  await sendAppeal(sellerPage, second);
  await decideAppeal(desk, second, 'Aceptar apelación', 'Cambia tu contraseña');
  await expectOn(sellerPage, '/account-status', 'Todo en orden', 'Cambia tu contraseña');
  await expectOn(bystander, `/listing/${listing.id}`, listing.title);
});

test('a hand-off, its sale and a message reach the desk, each against the right person', async ({
  page,
  otherPage: sellerPage,
  desk,
  preview,
}) => {
  const title = `Mesa ${newWord()}`;
  const { seller, buyer, conversationId, agree, onHandoff } = await arrangeTrade(preview, {
    title,
  });
  await agree();
  await onHandoff(seller, 'mark_handoff_delivered');
  await Promise.all([logIn(page, buyer), logIn(sellerPage, seller)]);
  await page.goto(`/chat/${conversationId}`);
  await fileReport(page, 'Reportar problema', 'No recibí el artículo');

  await openCase(desk, '', title);
  await expect(button(desk, /^(Marcar|Suspender|Retirar|Ver )/)).toHaveCount(2);
  await button(desk, 'Marcar como revisada').click();
  await expect(button(desk, /^Marcar/)).toHaveText(['Marcar como resuelta']);
  await expectOn(page, '/notifications', 'no encontramos incumplimiento');

  const saleId = await onHandoff(buyer, 'confirm_handoff_received');
  await sellerPage.goto(`/review/${saleId}`);
  await fileReport(sellerPage, 'Reportar un problema', 'Fraude o estafa', 'Billetes falsos');
  await openCase(desk, '', title);
  await pressAndConfirm(desk, 'Suspender usuario');
  await expect(shown(desk, 'Suspendido')).toBeVisible();
  await expectOn(page, '/account-status', 'Tu cuenta está suspendida', 'Hasta el');
  await sendAppeal(page, 'Los billetes eran buenos');
  await button(desk, 'Levantar suspensión').click();
  await expect(button(desk, 'Suspender usuario')).toBeVisible();
  await expectOn(page, '/account-status', 'Todo en orden', 'Resuelta a tu favor');

  // No screen reports a single message, but the desk takes such reports.
  const body = `Insulto ${newWord()}`;
  const message = { conversation_id: conversationId, sender_id: seller.id, kind: 'text', body };
  await seller.device.call('POST', '/rest/v1/messages', message);
  const [sent] = await buyer.device.call<{ id: string }[]>(
    'GET',
    '/rest/v1/messages?select=id&kind=eq.text',
  );
  await buyer.device.call('POST', '/rest/v1/reports', {
    reporter_id: buyer.id,
    target_type: 'message',
    target_id: sent!.id,
    reason: 'offensive',
  });
  await openCase(desk, '', body);
  await expect(shown(desk, `“${body}”`)).toBeVisible();
  await pressAndConfirm(desk, 'Suspender usuario');
  await expect(button(desk, 'Suspender usuario')).toHaveAttribute('aria-busy', 'false');
  await expectOn(sellerPage, '/account-status', 'Motivo: Contenido ofensivo');
});
