import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';

import { arrangeTrade, callAs, createParty } from './support/deal-calls';
import { button, shown } from './support/locators';
import { logIn } from './support/people';
import { expect, test } from './support/test';

const FAILED = 'Algo salió mal. Inténtalo de nuevo.';

const toggle = (page: Page, name: string) => page.getByRole('switch', { name, exact: true });

async function choose(page: Page, row: RegExp, option: string) {
  await button(page, row).click();
  await page.getByRole('dialog').getByText(option, { exact: true }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

test('theme and language change every open screen at once, and outlast a restart', async ({
  page,
  preview,
}) => {
  await logIn(page, await createParty(preview, 'Ana'));
  await page.getByRole('tab', { name: 'Inicio' }).click();
  await page.getByRole('tab', { name: 'Perfil' }).click();
  await button(page, 'Configuración').click();
  await choose(page, /Apariencia/, 'Oscuro');
  await expect(shown(page, 'Apariencia')).toHaveCSS('color', 'rgb(242, 240, 238)');
  await choose(page, /Idioma/, 'English');
  await expect(page.getByRole('heading', { name: 'Settings' })).toBeVisible();
  await expect(page.getByText(/^(Configuración|Cuenta|Inicio|Para ti|Favoritos)$/)).toHaveCount(0);

  await page.reload();
  await expect(shown(page, 'Appearance')).toHaveCSS('color', 'rgb(242, 240, 238)');
  await button(page, 'Log out').click();
  await expect(page).toHaveURL('/');
  await page.goto('/settings');
  await expect(button(page, 'Log in')).toBeVisible();
  await expect(shown(page, 'Dark')).toBeVisible();
  await expect(button(page, /Notifications|Log out/)).toHaveCount(0);
});

test('push categories belong to the account; a browser only has them for the phones', async ({
  page,
  preview,
}) => {
  const { device, ...person } = await createParty(preview, 'Ana');
  await logIn(page, person);
  await page.goto('/settings/notifications');
  await toggle(page, 'Reseñas').click();
  await expect
    .poll(() => device.call('GET', '/rest/v1/push_preferences?select=reviews,messages'))
    .toEqual([{ reviews: false, messages: true }]);

  await page.route(/push_preferences/, (route) => route.abort());
  await toggle(page, 'Mensajes').click();
  await expect(shown(page, FAILED)).toBeVisible();
  await expect(toggle(page, 'Mensajes')).toBeChecked();
  await page.unrouteAll();

  await page.reload();
  await expect(toggle(page, 'Reseñas')).not.toBeChecked();
  await expect(toggle(page, 'Recibir en este dispositivo')).toBeDisabled();
  await expect(toggle(page, 'Recibir en este dispositivo')).not.toBeChecked();
});

test('follow lists become private; without a network the switch goes back', async ({
  page,
  context,
  preview,
}) => {
  const [person, stranger] = [await createParty(preview, 'Ana'), await createParty(preview, 'Eva')];
  const peek = () =>
    callAs(stranger, 'get_follow_list', { p_kind: 'followers', p_user_id: person.id }).catch(
      String,
    );
  const lists = toggle(page, 'Listas de seguidores públicas');
  await logIn(page, person);
  await page.goto('/settings/privacy');
  await lists.click();
  await expect.poll(peek).toContain('follow_lists_private');

  await context.setOffline(true);
  await Promise.all([
    page.waitForEvent('requestfailed', (request) => request.url().endsWith('privacy_preferences')),
    lists.click(),
  ]);
  await expect(lists).not.toBeChecked();
});

test("the export is a download of one's own data, three times a day", async ({ page, preview }) => {
  const { seller, buyer, conversationId } = await arrangeTrade(preview);
  for (const [party, body] of [
    [buyer, '¿Mañana?'],
    [seller, 'Vivo en la calle Roble'],
  ] as const) {
    const message = { conversation_id: conversationId, sender_id: party.id, kind: 'text', body };
    await party.device.call('POST', '/rest/v1/messages', message);
  }
  await logIn(page, buyer);
  await page.goto('/settings/privacy');
  const downloaded = page.waitForEvent('download');
  await button(page, /Descargar mis datos/).click();
  const file = await downloaded;
  const text = readFileSync(await file.path(), 'utf8');

  expect(file.suggestedFilename()).toMatch(/^brivola-datos-\d{4}-\d\d-\d\d\.json$/);
  expect(JSON.parse(text)).toMatchObject({
    profile: { id: buyer.id },
    listings: [],
    messages: [{ body: '¿Mañana?' }],
  });
  for (const theirs of ['Roble', seller.name, seller.email]) expect(text).not.toContain(theirs);

  await callAs(buyer, 'export_account_data', {});
  await callAs(buyer, 'export_account_data', {});
  await button(page, /Descargar mis datos/).click();
  await expect(page.getByText('Ya descargaste tus datos varias veces hoy')).toBeVisible();
});
