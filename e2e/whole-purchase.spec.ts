import type { Page } from '@playwright/test';

import { MOST_REPEATED, watchScripts, weigh } from '../scripts/loaded-code';
import type { Preview } from '../scripts/preview';
import { patience } from '../scripts/machine';

import { threadOf } from './support/chat';
import {
  acceptOffer,
  counterOffer,
  makeOffer,
  rateSale,
  takeHandoffStep,
} from './support/deal-steps';
import { Editor } from './support/editor';
import { card } from './support/feed-page';
import { button, field, shown } from './support/locators';
import { newEmail, readMessage } from './support/people';
import { look } from './support/photo-files';
import { newWord } from './support/search-page';
import { ListingForm } from './support/selling';
import { expect } from './support/test';
import { test } from './support/two-browsers';

// Other journeys share the backend: these names are nobody else's.
const SELLER = 'Itzel Barragán';
const BUYER = 'Fermín Quiroga';

const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name, exact: true });

async function goBackToTab(page: Page, name: RegExp) {
  const back = button(page, 'Volver');
  await expect(async () => {
    if (await back.isVisible()) await back.click({ timeout: 2000 });
    await tab(page, name).click({ timeout: 500 });
  }).toPass();
}

/** Opens one of the shortcuts on the own profile. */
async function openMy(page: Page, shortcut: string) {
  await goBackToTab(page, /^Perfil/);
  await button(page, new RegExp(`^${shortcut}`)).click();
}

async function signUp(page: Page, preview: Preview, name: string) {
  const email = newEmail();
  await page.goto('/');
  await tab(page, 'Perfil').click();
  await button(page, 'Crear cuenta').click();
  await field(page, 'Correo o teléfono').fill(email);
  await button(page, 'Enviar código').click();
  await field(page, 'Código de verificación').fill((await readMessage(preview, email)).code!);
  await field(page, 'Tu nombre').fill(name);
  await button(page, 'Continuar').click();
  await field(page, 'Contraseña').fill('una-clave-segura');
  await button(page, 'Empezar').click();
  await expect(shown(page, name)).toBeVisible();
}

// The buyer sits at a mouse, the seller holds a phone.
test.use({ actionTimeout: 20_000, otherDevice: { hasTouch: true, isMobile: true } });

// Neither browser loads the page a second time, so whatever a screen keeps too long shows here.
test('two strangers sign up, and one sells the other a phone', async ({
  page: buyer,
  otherPage: seller,
  preview,
}) => {
  test.setTimeout(patience(300_000));
  const word = newWord();
  const title = `Teléfono ${word}`;
  const listing = new RegExp(`^${title}`);
  const scripts = [buyer, seller].map(watchScripts);
  const errors: string[] = [];
  for (const page of [buyer, seller]) page.on('pageerror', ({ message }) => errors.push(message));

  await test.step('both sign up', () =>
    Promise.all([signUp(seller, preview, SELLER), signUp(buyer, preview, BUYER)]));

  await test.step('she publishes it with a photo that she has turned', async () => {
    const [form, editor] = [new ListingForm(seller), new Editor(seller)];
    await form.button('Publicar').click();
    await form.fillIn({ title, priceMxn: 1000 });
    await editor.reopen();
    await editor.choose('crop');
    await editor.press('rotate');
    await editor.confirm();
    await editor.done();
    await form.submit.click();
    await form.published();
    await goBackToTab(seller, /^Perfil/);
    await openMy(seller, 'Anuncios');
    await expect(tab(seller, 'Activos (1)')).toBeVisible();
    await goBackToTab(seller, /^Chats/);
    await expect(shown(seller, 'Aún no tienes conversaciones')).toBeVisible();
  });

  await test.step('he finds it and keeps it', async () => {
    await tab(buyer, 'Inicio').click();
    await buyer.getByRole('search', { name: '¿Qué estás buscando?' }).click();
    await buyer.getByRole('textbox').fill(word);
    await buyer.keyboard.press('Enter');
    await card(buyer, title).click();
    const photo = button(buyer, 'Abrir visor de imágenes').locator('img').last();
    const file = await buyer.request.get((await photo.getAttribute('src'))!);
    expect((await look(await file.body())).corners).toBe('blue red yellow green');
    // The similar listings have hearts too: the page's own stands beside "Chatear".
    const heart = buyer.getByRole('button', { name: 'Agregar a favoritos. 0 favoritos' });
    const chat = buyer.getByRole('button', { name: 'Chatear' });
    const actions = buyer.locator('div', { has: chat }).filter({ has: heart }).last();
    await actions.locator(heart).click();
    await openMy(buyer, 'Favoritos');
    await button(buyer, listing).click();
  });

  await test.step('they talk', async () => {
    await button(buyer, 'Chatear').click();
    await threadOf(buyer).say('Hola, ¿sigue disponible?');
    await expect(tab(seller, 'Chats, 1 sin leer')).toBeVisible();
    await button(seller, new RegExp(`${BUYER}.*sigue disponible`))
      .last()
      .click();
    await threadOf(seller).say('Sí, todavía lo tengo');
    await expect(threadOf(buyer).text('Sí, todavía lo tengo')).toBeVisible();
  });

  await test.step('they bargain and hand it over', async () => {
    await makeOffer(buyer, '700');
    await counterOffer(seller, '850');
    await acceptOffer(buyer);
    await takeHandoffStep(seller, 'Marcar entregado');
    await takeHandoffStep(buyer, 'Confirmar recibido');
  });

  await test.step('they review each other, and both profiles show it', async () => {
    await rateSale(buyer, { stars: 4, comment: 'Todo como en las fotos' });
    // Who leaves a chat at once hasn't read what came last.
    const isRead = buyer.waitForRequest(/mark_conversation_read/);
    await rateSale(seller, { stars: 5, comment: 'Llegó puntual' });
    await isRead;
    await expect(shown(buyer, 'Llegó puntual')).toBeVisible();

    await button(buyer, 'Volver').click();
    await expect(shown(buyer, 'Este artículo ya se vendió')).toBeVisible();
    await expect(buyer).toHaveTitle(`${title} · Brivola`);
    await expect(button(buyer, /Ver perfil$/).last()).toContainText('4.0');
    await button(buyer, /Ver perfil$/)
      .last()
      .click();
    await tab(buyer, /^Reseñas/).click();
    await expect(shown(buyer, 'Todo como en las fotos')).toBeVisible();

    await openMy(buyer, 'Reseñas');
    await expect(shown(buyer, 'Llegó puntual')).toBeVisible();
    await openMy(seller, 'Reseñas');
    await expect(shown(seller, 'Todo como en las fotos')).toBeVisible();
  });

  await test.step('all their lists agree', async () => {
    await openMy(seller, 'Anuncios');
    await expect(tab(seller, 'Activos (0)')).toBeVisible();
    await tab(seller, 'Vendidos (1)').click();
    await expect(button(seller, listing)).toBeInViewport();
    await openMy(buyer, 'Favoritos');
    await expect(shown(buyer, 'Vendido')).toBeVisible();

    for (const { page, shortcut, other, rating } of [
      { page: buyer, shortcut: 'Compras', other: SELLER, rating: 5 },
      { page: seller, shortcut: 'Ventas', other: BUYER, rating: 4 },
    ]) {
      await openMy(page, shortcut);
      await expect(tab(page, `${shortcut} (1)`)).toHaveAttribute('aria-selected', 'true');
      await expect(button(page, new RegExp(`^${title} · \\w+: ${other}`))).toContainText('$850');
      await expect(shown(page, `${rating} · ${other} te calificó`)).toBeVisible();

      await goBackToTab(page, /^Chats/);
      await expect(tab(page, 'Chats')).toBeVisible();
      await expect(page).toHaveTitle('Chats · Brivola');
      await button(page, new RegExp(`${other}.*Calificación`)).click();
      await expect(shown(page, /Artículo vendido/)).toBeVisible();
    }
  });

  expect(errors).toEqual([]);
  for (const loaded of scripts) expect(weigh(await loaded()).repeated).toBeLessThan(MOST_REPEATED);
});
