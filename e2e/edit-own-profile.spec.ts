import type { Page } from '@playwright/test';

import type { Preview } from '../scripts/preview';

import { arrangeTrade, createParty } from './support/deal-calls';
import { Editor } from './support/editor';
import { button } from './support/locators';
import { logIn } from './support/people';
import { hold } from './support/requests';
import { smallPhoto, UPLOAD } from './support/selling';
import { expect, test } from './support/test';

const OVERVIEW = '/account/edit-profile';
const PROFILE_WRITE = /v1\/profiles\?id=eq/;
const SAVE_ERROR = 'No pudimos guardar los cambios. Inténtalo de nuevo.';

const row = (page: Page, field: string) => page.getByTestId(`edit-profile-${field}`);
const input = (page: Page) => page.getByRole('textbox');

async function openEditor(page: Page, preview: Preview) {
  const person = await createParty(preview, 'Sofía Vega');
  await logIn(page, person);
  await button(page, 'Ver perfil').click();
  await button(page, 'Editar perfil').click();
  return person;
}

async function save(page: Page) {
  await button(page, 'Guardar').dblclick();
  await expect(page).toHaveURL(OVERVIEW);
}

async function pickPhoto(page: Page, opener: string) {
  const chooser = page.waitForEvent('filechooser');
  await page.getByText(opener).click();
  await (await chooser).setFiles(await smallPhoto());
}

async function cropAvatar(page: Page) {
  await row(page, 'photo').click();
  await pickPhoto(page, 'Seleccionar de la galería');
  await new Editor(page).settled();
  await page.getByTestId('image-cropper-save').click();
}

test('every edited field shows here at once, and to others', async ({ page, preview, browser }) => {
  test.slow();
  const { seller, buyer, conversationId, offer } = await arrangeTrade(preview, {
    // A name of her own: the home tab below holds other journeys' sellers.
    seller: await createParty(preview, 'Irene Solís'),
    title: 'Banco de mezquite',
  });
  await offer();
  const username = `casa_${seller.id.slice(0, 8)}`;
  await logIn(page, seller);
  await page.goto('/search/results?q=mezquite');
  await page.getByText('Banco de mezquite').click();
  await button(page, 'Editar').waitFor();
  await page.getByText('Irene Solís').last().click();
  await button(page, 'Editar perfil').click();

  await row(page, 'display-name').click();
  await input(page).fill('  Casa Verde ');
  await save(page);
  await row(page, 'username').click();
  await input(page).fill(username.toUpperCase());
  await save(page);
  await row(page, 'bio').click();
  await button(page, 'Suelo vender…').click();
  await page.keyboard.type('plantas');
  await save(page);
  await row(page, 'city').click();
  await button(page, 'Sin ciudad').click();
  await input(page).fill('guadalaj');
  await button(page, 'Guadalajara, Jalisco').click();
  await save(page);
  await expect(row(page, 'city')).toContainText('Guadalajara, Jal.');

  await row(page, 'interests').click();
  const topics = page.getByRole('checkbox');
  for (const place of [4, 3, 2, 1, 0, 5]) await topics.nth(place).click();
  await expect(page.getByText('Puedes elegir hasta 5 intereses.')).toBeVisible();
  await expect(topics.nth(0)).toContainText('5');
  const firstTopic = (await topics.nth(4).getAttribute('aria-label'))!;
  await save(page);
  await row(page, 'background').click();
  await page.getByRole('radio', { name: 'Miel' }).click();
  await pickPhoto(page, 'Elegir una imagen');
  await button(page, 'Quitar imagen').waitFor();
  await save(page);
  await expect(row(page, 'background')).toContainText('Miel');
  await cropAvatar(page);
  await expect(row(page, 'photo').locator('img')).toBeVisible();

  await row(page, 'username').click();
  await expect(page.getByText(/Podrás volver a cambiarlo el/)).toBeVisible();
  await expect(input(page)).not.toBeEditable();
  await button(page, 'Volver').last().click();
  await button(page, 'Cerrar').click();

  const other = await browser.newPage();
  await logIn(other, buyer);
  await other.goto(`/user/${seller.id}`);
  const texts = ['Casa Verde', `@${username}`, 'Suelo vender… plantas', 'Guadalajara, Jalisco'];
  for (const device of [page, other]) {
    for (const text of [...texts, firstTopic]) {
      await expect(device.getByText(text).filter({ visible: true })).toBeVisible();
    }
    for (const photo of ['/cover/', '/avatar/']) {
      await expect(device.locator(`img[src*="${photo}"]:visible`)).toBeVisible();
    }
  }
  await other.goto(`/chat/${conversationId}`);
  await expect(other.getByText('Casa Verde').first()).toBeVisible();
  await other.close();

  for (const address of [/\/listing\//, /\/search\/results/]) {
    await page.goBack();
    await expect(page).toHaveURL(address);
    await expect(page.locator('img[src*="/avatar/"]:visible').first()).toBeVisible();
    await expect(page.getByText('Irene Solís')).toHaveCount(0);
  }
});

test('a refused or unsent change stays, and leaving it asks', async ({ page, preview }) => {
  const other = await createParty(preview, 'Bruno Cano');
  const taken = `suyo_${other.id.slice(0, 8)}`;
  await preview.sql('update profiles set username = $2 where id = $1', other.id, taken);
  await openEditor(page, preview);
  await row(page, 'username').click();
  await input(page).fill('año');
  await expect(page.getByText(/^Solo letras minúsculas/)).toBeVisible();
  await expect(button(page, 'Guardar')).toBeDisabled();
  await input(page).fill(taken);
  await button(page, 'Guardar').click();
  await expect(page.getByText('Ese nombre de usuario ya está en uso')).toBeVisible();

  await page.context().setOffline(true);
  await input(page).fill('libre_del_todo');
  await button(page, 'Guardar').click();
  await expect(page.getByText(SAVE_ERROR)).toBeVisible();
  await page.context().setOffline(false);
  await page.evaluate(() => history.back());
  await button(page, 'Cancelar').click();
  await expect(input(page)).toHaveValue('libre_del_todo');
  await button(page, 'Volver').last().click();
  await button(page, 'Descartar').click();
  await expect(page).toHaveURL(OVERVIEW);

  await page.setViewportSize({ width: 360, height: 740 });
  await row(page, 'background').click();
  await page.getByRole('radio', { name: 'Miel' }).click();
  await page.context().setOffline(true);
  await button(page, 'Guardar').click();
  await expect(page.getByText(/^No pudimos guardar el fondo/)).toBeInViewport({ ratio: 1 });
});

test('saves that outlast their page move nothing, and the last one stays', async ({
  page,
  preview,
}) => {
  await openEditor(page, preview);
  async function leaveWhileSaving(text: string) {
    await row(page, 'bio').click();
    await input(page).fill(text);
    await button(page, 'Guardar').click();
    await expect(button(page, 'Guardar')).toHaveAttribute('aria-busy', 'true');
    await button(page, 'Volver').last().click();
    await expect(page).toHaveURL(OVERVIEW);
  }

  const release = await hold(page, PROFILE_WRITE);
  await leaveWhileSaving('Hola');
  await leaveWhileSaving('Hola a todos');
  release();
  await expect(row(page, 'bio')).toContainText('Hola a todos');
  await expect(page).toHaveURL(OVERVIEW);

  const fail = await hold(page, PROFILE_WRITE, 'abort');
  await leaveWhileSaving('Adiós');
  fail();
  await expect(page.getByText(SAVE_ERROR)).toBeVisible();
  await expect(page).toHaveURL(OVERVIEW);
});

test('the crop page rests during the upload and tells of a failure', async ({ page, preview }) => {
  await openEditor(page, preview);
  await page.route(UPLOAD, (route) => route.abort());
  await cropAvatar(page);
  await expect(row(page, 'photo')).toContainText('No se pudo subir la foto');

  await page.unrouteAll();
  const release = await hold(page, UPLOAD);
  const upload = page.waitForRequest(UPLOAD);
  await cropAvatar(page);
  await upload;
  await expect(page.getByTestId('image-cropper-save')).toBeDisabled();
  await expect(button(page, 'Cancelar')).toBeDisabled();
  await page.keyboard.press('Escape');
  await expect(new Editor(page).canvas).toBeVisible();
  release();
  await expect(new Editor(page).canvas).toHaveCount(0);
  await expect(row(page, 'photo').locator('img')).toBeVisible();
});

test('a field opened by its address leads back to the overview', async ({ page, preview }) => {
  await page.goto(`${OVERVIEW}/bio`);
  await expect(page.getByText('Inicia sesión para continuar').last()).toBeVisible();
  await logIn(page, await createParty(preview, 'Sofía Vega'));
  await page.goto(`${OVERVIEW}/bio`);
  await input(page).fill('Hola');
  await save(page);
  await expect(row(page, 'bio')).toContainText('Hola');
  await row(page, 'bio').click();
  await expect(input(page)).toBeFocused();
  await page.keyboard.type(' a todos');
  await save(page);
  await expect(row(page, 'bio')).toContainText('Hola a todos');
  await button(page, 'Cerrar').click();
  await expect(page).toHaveURL('/');
});
