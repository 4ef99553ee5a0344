import type { Preview } from '../scripts/preview';

import { callAs, createParty, type Party } from './support/deal-calls';
import { caseRow, createModerator, openCase, pressAndConfirm, takeDesk } from './support/desk';
import { tapTwice } from './support/hands';
import { button, shown } from './support/locators';
import { createPerson, logIn } from './support/people';
import { hold, watchCalls } from './support/requests';
import { newWord } from './support/search-page';
import { expect } from './support/test';
import { test } from './support/two-browsers';

async function createSuspended(preview: Preview, by: Party, name = 'Beto') {
  const person = await createParty(preview, name);
  await callAs(by, 'moderate_set_user_suspension', { p_user_id: person.id, p_suspended: true });
  return person;
}

/** Somebody is suspended and appeals; answers the appeal's text. */
async function arrangeAppeal(preview: Preview, by: Party) {
  const p_body = `No fui yo ${newWord()}`;
  const person = await createSuspended(preview, by);
  await callAs(person, 'submit_appeal', { p_subject_type: 'suspension', p_body });
  return p_body;
}

test('the desk asks the backend nothing for somebody who is no moderator', async ({
  page,
  preview,
}) => {
  const asked = watchCalls(page, 'moderation_queue');
  await page.goto('/moderation');
  await expect(shown(page, 'Inicia sesión para continuar')).toBeVisible();
  await logIn(page, await createPerson(preview));
  await page.goto('/moderation');
  await expect(shown(page, 'No tienes acceso a la moderación.')).toBeVisible();
  expect(asked).toEqual([]);
});

test('two moderators who decide one appeal both see its one outcome', async ({
  page,
  otherPage,
  preview,
}) => {
  const [moderator] = await Promise.all([takeDesk(page, preview), takeDesk(otherPage, preview)]);
  const text = await arrangeAppeal(preview, moderator);
  await Promise.all([openCase(page, '/appeals', text), openCase(otherPage, '/appeals', text)]);
  const release = await hold(otherPage, /rpc\/resolve_appeal/);
  await pressAndConfirm(otherPage, 'Rechazar apelación');
  await expect(button(otherPage, 'Aceptar apelación')).toBeDisabled();

  await pressAndConfirm(page, 'Aceptar apelación');
  await expect(page).toHaveURL('/moderation/appeals');
  release();
  await expect(shown(otherPage, 'Resuelta a tu favor')).toBeVisible();
  await expect(button(otherPage, /apelación$/)).toHaveCount(0);
  await page.getByRole('tab', { name: 'Aceptadas' }).click();
  await expect(shown(page, text)).toBeVisible();
});

test('a double tap takes one decision, not the one that follows it', async ({ page, preview }) => {
  const moderator = await takeDesk(page, preview);
  const name = newWord();
  const reported = await createSuspended(preview, moderator, name);
  await moderator.device.call('POST', '/rest/v1/reports', {
    reporter_id: moderator.id,
    target_type: 'user',
    target_id: reported.id,
    reason: 'spam',
  });
  const decided = watchCalls(page, 'resolve_report');
  const suspensions = watchCalls(page, 'moderate_set_user_suspension');
  await page.goto('/moderation');
  await caseRow(page, name).click();
  await tapTwice(button(page, 'Marcar como revisada'));
  await tapTwice(button(page, 'Marcar como resuelta'));
  await expect(button(page, 'Levantar suspensión')).toBeVisible();
  expect(decided).toMatchObject([{ p_status: 'reviewed' }, { p_status: 'actioned' }]);
  expect(suspensions).toEqual([]);
});

test('a decision keeps its note without a network, and when late leaves the next screen alone', async ({
  page,
  context,
  preview,
}) => {
  const text = await arrangeAppeal(preview, await takeDesk(page, preview));
  const note = page.getByLabel('Respuesta para la persona');
  await openCase(page, '/appeals', text);
  await note.fill('Una disculpa');
  await button(page, 'Aceptar apelación').click();
  await button(page, 'Cancelar').click();
  await expect(button(page, 'Cancelar')).toHaveCount(0);

  await context.setOffline(true);
  await pressAndConfirm(page, 'Aceptar apelación');
  await expect(button(page, 'Rechazar apelación')).toBeEnabled();
  await expect(note).toHaveValue('Una disculpa');
  await context.setOffline(false);

  const release = await hold(page, /rpc\/resolve_appeal/);
  await pressAndConfirm(page, 'Aceptar apelación');
  await button(page, 'Ver perfil').click();
  await expect(page).toHaveURL(/\/user\//);
  const readAgain = page.waitForResponse(/rpc\/moderation_appeals/);
  release();
  await readAgain;
  await expect(page).toHaveURL(/\/user\//);
  await page.goBack();
  await expect(shown(page, 'Resuelta a tu favor')).toBeVisible();
  await expect(shown(page, 'Una disculpa')).toBeVisible();
});

test('a tray that cannot be read says so, and fills when the network is back', async ({
  page,
  context,
  preview,
}) => {
  await takeDesk(page, preview);
  await page.goto('/moderation/cut-short');
  await expect(shown(page, 'Esta denuncia ya no existe.')).toBeVisible();
  await page.goto('/moderation');
  await button(page, 'Ver apelaciones').waitFor();
  await context.setOffline(true);
  await shown(page, 'Automáticas').click();
  await expect(button(page, 'Reintentar')).toBeVisible();
  await context.setOffline(false);
  await expect(shown(page, 'No hay denuncias en esta bandeja.')).toBeVisible();
});

test('an appeal keeps its text without a network, and when late leaves the next screen alone', async ({
  page,
  context,
  preview,
}) => {
  await logIn(page, await createSuspended(preview, await createModerator(preview)));
  await page.goto('/account-status');
  await button(page, 'Apelar').click();
  const field = page.getByLabel('Cuéntanos por qué');
  const send = button(page, 'Enviar apelación');
  await field.fill('  123456789  ');
  await expect(send).toBeDisabled();
  await field.fill('Fue un error');

  await context.setOffline(true);
  await send.click();
  await expect(shown(page, 'Algo salió mal. Inténtalo de nuevo.')).toBeVisible();
  await context.setOffline(false);

  const release = await hold(page, /rpc\/submit_appeal/);
  await send.click();
  await page.goBack();
  await expect(field).toHaveCount(0);
  release();
  await expect(page.getByText('Recibimos tu apelación')).toBeVisible();
  await expect(shown(page, 'Fue un error')).toBeVisible();
  await expect(page).toHaveURL('/account-status');
});
