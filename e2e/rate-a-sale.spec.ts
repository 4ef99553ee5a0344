import type { Route } from '@playwright/test';

import { arrangeTrade, DAY, rateAs } from './support/deal-calls';
import { fillRating } from './support/deal-steps';
import { button, shown } from './support/locators';
import { logIn } from './support/people';
import { drawing, fileOf, QUARTERS } from './support/photo-files';
import { hold, loseAnswers } from './support/requests';
import { expect, test } from './support/test';

const DRAFT = /rest\/v1\/listing_reviews/;
const SAVE = /create_or_update_review/;

test('a rating with photos and tags is saved, and edited without losing them', async ({
  page,
  preview,
}) => {
  const { buyer, sell } = await arrangeTrade(preview);
  const saleId = await sell();
  await logIn(page, buyer);
  await page.goto('/transactions');
  await button(page, 'Calificar').click();
  await expect(button(page, 'Enviar calificación')).toBeDisabled();
  await expect(button(page, 'Buen precio')).toBeVisible();
  await expect(button(page, 'Respeta lo acordado')).toHaveCount(0);

  const photo = await fileOf(drawing(600, 800, QUARTERS));
  const tags = ['Puntual', 'Trato amable', 'Responde rápido', 'Buen precio', 'Llegó tarde'];
  await fillRating(page, { stars: 5, comment: 'Muy bien', photos: [photo, photo], tags });
  await button(page, 'Tarda en responder').click();
  await page.context().setOffline(true);
  await button(page, 'Enviar calificación').click();
  await expect(shown(page, /^No se pudieron subir las fotos/)).toBeVisible();
  await page.context().setOffline(false);
  await button(page, 'Enviar calificación').dblclick();
  await expect(page).toHaveURL('/transactions');

  await page.route(DRAFT, (route) => route.abort());
  await button(page, 'Editar').click();
  await expect(button(page, 'Reintentar')).toBeVisible();
  await expect(button(page, 'Actualizar calificación')).toHaveCount(0);
  await page.unroute(DRAFT);
  await button(page, 'Reintentar').click();
  await button(page, 'Quitar la foto 2').click();
  await button(page, '3 de 5 estrellas').focus();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Space');
  await button(page, 'Actualizar calificación').click();
  await expect(button(page, 'Editar').getByLabel('4 de 5 estrellas')).toBeVisible();

  await page.goto(`/sale/${saleId}`);
  for (const text of ['Muy bien', ...tags]) await expect(shown(page, text)).toBeVisible();
  await expect(shown(page, 'Tarda en responder')).toHaveCount(0);
  await button(page, 'Ver la foto 1 de 1').click();
  await expect(page.getByRole('dialog')).toBeVisible();
});

test('a save that outlasts its screen leads nowhere, and tells of its failure', async ({
  page,
  preview,
}) => {
  const { buyer, sell } = await arrangeTrade(preview);
  await sell();
  await logIn(page, buyer);
  await page.goto('/transactions');

  for (const ending of ['abort', 'continue'] as const) {
    const held = new Promise<Route>((hold) => {
      // Without an answer it is sent a second time.
      void page.route(SAVE, (route) => route[ending](), { times: 1 });
      void page.route(SAVE, hold, { times: 1 });
    });
    await button(page, 'Calificar').click();
    await fillRating(page, { stars: 5 });
    await button(page, 'Enviar calificación').click();
    const save = await held;
    await page.goBack();
    await expect(button(page, 'Ir al chat')).toBeVisible();
    await save[ending]();
    if (ending === 'abort') await expect(shown(page, /^No se pudo guardar/)).toBeVisible();
  }
  await expect(button(page, 'Editar')).toBeVisible();
  await expect(page).toHaveURL('/transactions');

  await button(page, 'Ir al chat').click();
  await expect(shown(page, 'Calificaste esta venta')).toBeVisible();
  await button(page, 'Editar').click();
  await fillRating(page, { stars: 4, comment: 'Casi nueva' });
  const save = await hold(page, SAVE);
  await button(page, 'Actualizar calificación').click();
  const reread = page.waitForResponse(/messages\?select/);
  await page.goBack();
  await reread;
  save();
  await expect(shown(page, 'Casi nueva')).toBeVisible();
});

test('what is being written outlasts five automatic stars and a lost answer', async ({
  page,
  preview,
}) => {
  const { buyer, seller, sell, age } = await arrangeTrade(preview);
  const saleId = await sell();
  await rateAs(seller, saleId, 5);
  await logIn(page, buyer);
  await page.goto('/transactions');
  await button(page, 'Calificar').click();
  await fillRating(page, { stars: 2, comment: 'Llegó con una pata floja' });
  const comment = page.getByRole('textbox', { name: 'Comentario' });

  await age(7 * DAY);
  await page.route(SAVE, (route) => route.abort(), { times: 2 });
  await button(page, 'Enviar calificación').click();
  await expect(shown(page, /^No calificaste en 7 días/)).toBeVisible();
  await expect(comment).toHaveValue('Llegó con una pata floja');

  await loseAnswers(page, SAVE, { times: 2 });
  await button(page, 'Enviar calificación').click();
  await expect(button(page, 'Actualizar calificación')).toBeVisible();
  await expect(shown(page, /^No se pudo guardar/)).toHaveCount(0);
  await expect(comment).toHaveValue('Llegó con una pata floja');
  await comment.fill('Ya la arreglé');
  await button(page, 'Actualizar calificación').click();
  await expect(button(page, 'Editar').getByLabel('2 de 5 estrellas')).toBeVisible();
  await page.goto(`/sale/${saleId}`);
  await expect(shown(page, 'Ya la arreglé')).toBeVisible();
});

test('cards that are left open close with their windows', async ({ page, preview }) => {
  const rated = await arrangeTrade(preview);
  const { buyer, seller } = rated;
  await rateAs(buyer, await rated.sell(), 4);
  await rated.age(DAY - 600);
  const unrated = await arrangeTrade(preview, { buyer, seller, title: 'Mesa' });
  const unratedId = await unrated.sell();
  await unrated.age(30 * DAY - 1200);

  await page.clock.install();
  await logIn(page, buyer);
  await page.goto('/transactions');
  await expect(button(page, 'Editar')).toBeEnabled();
  await page.clock.fastForward('10:00');
  await expect(button(page, 'Calificada')).toBeDisabled();
  await expect(button(page, 'Calificar')).toBeEnabled();
  await page.clock.fastForward('10:00');
  await expect(button(page, 'Calificación cerrada')).toBeDisabled();

  await page.goto(`/review/${unratedId}`);
  await expect(shown(page, 'El periodo para calificar terminó')).toBeVisible();
});

test('five automatic stars are replaced, answered and followed up', async ({ page, preview }) => {
  const { buyer, seller, sell, age, conversationId } = await arrangeTrade(preview);
  const saleId = await sell();
  await rateAs(buyer, saleId, 2, 'Llegó con una pata floja');
  await age(7 * DAY);
  await logIn(page, seller);
  await page.goto(`/chat/${conversationId}`);
  await button(page, 'Calificar ahora').click();
  await expect(button(page, 'Enviar calificación')).toBeDisabled();
  await fillRating(page, { stars: 3 });
  await button(page, 'Enviar calificación').click();
  await expect(shown(page, 'Tu calificación')).toBeVisible();

  await page.getByRole('link', { name: 'Bruno Cano calificó esta venta' }).click();
  await button(page, 'Responder públicamente').click();
  const reply = page.getByRole('textbox', { name: 'Tu respuesta' });
  await reply.fill('   ');
  await expect(button(page, 'Publicar respuesta')).toBeDisabled();
  await reply.fill('Te la ajusto sin costo');
  await button(page, 'Publicar respuesta').dblclick();
  await expect(button(page, 'Editar tu respuesta')).toBeVisible();
  await expect(shown(page, 'Respuesta del vendedor')).toBeVisible();

  await button(page, 'Agregar seguimiento').click();
  await page.getByRole('textbox', { name: 'Tu seguimiento' }).fill('Ya quedó resuelto');
  await button(page, 'Publicar seguimiento').dblclick();
  await expect(shown(page, 'Seguimiento · hoy')).toBeVisible();

  await age(DAY);
  await button(page, 'Editar tu respuesta').click();
  await reply.fill('Ya no');
  await button(page, 'Publicar respuesta').click();
  await expect(shown(page, /^Ya pasaron 24 horas/)).toBeVisible();
  await page.reload();
  await expect(shown(page, 'Te la ajusto sin costo')).toBeVisible();
  await expect(button(page, /^Editar/)).toHaveCount(0);
});
