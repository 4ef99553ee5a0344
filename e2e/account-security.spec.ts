import type { Page } from '@playwright/test';

import type { Preview } from '../scripts/preview';

import { expect, test } from './support/discreet-test';
import { openDevice, publishAs } from './support/feed-listings';
import { button, field } from './support/locators';
import {
  createPerson,
  createPhonePerson,
  logIn,
  newEmail,
  newPhone,
  readMessage,
  tryLogIn,
  type Person,
} from './support/people';
import { hold, loseAnswers } from './support/requests';

const NEW_PASSWORD = 'la-clave-nueva';

/** Signs in somewhere else; the answer tells whether that session still holds. */
async function signInElsewhere({ backend }: Preview, person: Person) {
  const { call } = await openDevice(backend, person);
  return () => call('GET', '/auth/v1/user').then(Boolean, () => false);
}

async function typeNewPassword(page: Page, password: string, repeated = password) {
  await field(page, 'Nueva contraseña').fill(password);
  await field(page, 'Confirmar contraseña').fill(repeated);
}

/** Changes of the account arrive, but their answers are lost, at once or later. */
const loseChanges = (page: Page, until?: Promise<void>) =>
  page.route(/auth\/v1\/user$/, async (route) => {
    if (route.request().method() === 'GET') return route.fallback();
    await route.fetch();
    await until;
    await route.abort();
  });

test('a forgotten password is replaced from the link, opened in another window', async ({
  context,
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  const isSignedInElsewhere = await signInElsewhere(preview, person);
  await page.goto('/login');
  await page.getByRole('link', { name: '¿Olvidaste tu contraseña?' }).click();
  await expect(button(page, 'Enviar enlace')).toBeVisible();
  await field(page, 'Correo electrónico').fill(person.email);
  await button(page, 'Enviar enlace').click();
  await expect(page.getByText(`Si existe una cuenta con ${person.email}`)).toBeVisible();

  const { link } = await readMessage(preview, person.email);
  const other = await context.newPage();
  await other.goto(link!);
  await typeNewPassword(other, 'otra', 'distinta');
  await button(other, 'Restablecer contraseña').click();
  await expect(other.getByText('La contraseña debe tener al menos 8 caracteres')).toBeVisible();
  await expect(other.getByText('Las contraseñas no coinciden')).toBeVisible();

  await typeNewPassword(other, person.password);
  await button(other, 'Restablecer contraseña').click();
  await expect(other.getByText('debe ser diferente a la anterior')).toBeVisible();
  expect(await isSignedInElsewhere()).toBe(true);

  await typeNewPassword(other, NEW_PASSWORD);
  await button(other, 'Restablecer contraseña').click();
  await other.waitForURL('**/profile');
  expect(await isSignedInElsewhere()).toBe(false);
  await openDevice(preview.backend, { email: person.email, password: NEW_PASSWORD });
  await expect(page).toHaveURL('/profile');

  // The link has done its work; from its page a member can ask for another.
  await other.goto('/reset-password');
  await button(other, '¿Olvidaste tu contraseña?').click();
  await expect(button(other, 'Enviar enlace')).toBeVisible();
});

test('asking for a link does not tell whether the address has an account', async ({
  page,
  preview,
}) => {
  const { email: known } = await createPerson(preview);
  for (const email of [newEmail(), known, known]) {
    await page.goto('/forgot-password');
    await field(page, 'Correo electrónico').pressSequentially(`${email}\n`);
    await expect(page.getByText(`Si existe una cuenta con ${email}`)).toBeVisible();
  }
});

test('being signed in is not enough to set a password without the old one', async ({
  page,
  preview,
}) => {
  await logIn(page, await createPerson(preview));
  await page.goto('/reset-password');
  await expect(page.getByText('Enlace no válido')).toBeVisible();
  await page.goto('/set-password');
  await page.waitForURL('**/profile');
});

test('a known password is changed with the old one, which ends the other sessions', async ({
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  const isSignedInElsewhere = await signInElsewhere(preview, person);
  await logIn(page, person);
  await page.goto('/account/change-password');
  await field(page, 'Contraseña actual').fill('no-es-esta');
  await typeNewPassword(page, NEW_PASSWORD, 'distinta');
  await button(page, 'Cambiar contraseña').click();
  await expect(page.getByText('Las contraseñas no coinciden')).toBeVisible();

  await typeNewPassword(page, NEW_PASSWORD);
  await button(page, 'Cambiar contraseña').click();
  await expect(page.getByText('La contraseña actual es incorrecta')).toBeVisible();
  expect(await isSignedInElsewhere()).toBe(true);

  await field(page, 'Contraseña actual').fill(person.password);
  await page.route(/grant_type=password/, (route) => route.abort(), { times: 1 });
  await button(page, 'Cambiar contraseña').click();
  await expect(page.getByText('Algo salió mal. Inténtalo de nuevo.')).toBeVisible();
  await button(page, 'Cambiar contraseña').click();
  await page.waitForURL('**/settings');
  expect(await isSignedInElsewhere()).toBe(false);
  await openDevice(preview.backend, { email: person.email, password: NEW_PASSWORD });
});

test('a new password that was stored without an answer counts with the next press', async ({
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  const failure = page.getByText('Algo salió mal. Inténtalo de nuevo.');
  await logIn(page, person);
  await page.goto('/settings');
  await button(page, 'Contraseña').click();
  await field(page, 'Contraseña actual').fill(person.password);
  await typeNewPassword(page, NEW_PASSWORD);
  await loseChanges(page);
  await button(page, 'Cambiar contraseña').click();
  await expect(failure).toBeVisible();
  await page.unrouteAll({ behavior: 'wait' });
  const isSignedInElsewhere = await signInElsewhere(preview, { ...person, password: NEW_PASSWORD });
  await page.reload();
  await field(page, 'Contraseña actual').fill(person.password);
  await typeNewPassword(page, NEW_PASSWORD);
  await button(page, 'Cambiar contraseña').click();
  await expect(page).toHaveURL('/settings');
  expect(await isSignedInElsewhere()).toBe(false);

  await page.goto('/reset-password');
  await button(page, '¿Olvidaste tu contraseña?').click();
  await field(page, 'Correo electrónico').pressSequentially(`${person.email}\n`);
  // The mail before told of the new password.
  await page.goto((await readMessage(preview, person.email, 2)).link!);
  await typeNewPassword(page, person.password);
  await loseChanges(page);
  await button(page, 'Restablecer contraseña').click();
  await expect(failure).toBeVisible();
  await page.unrouteAll({ behavior: 'wait' });
  await page.reload();
  await typeNewPassword(page, person.password);
  await button(page, 'Restablecer contraseña').click();
  await page.waitForURL('**/profile');
  await page.goto('/reset-password');
  await expect(page.getByText('Enlace no válido')).toBeVisible();
});

test('a new password whose owner has left never becomes the next person’s', async ({
  page,
  preview,
}) => {
  const [ana, ben] = [await createPerson(preview), await createPerson(preview)];
  await logIn(page, ana);
  await button(page, 'Configuración').click();
  await button(page, 'Contraseña').click();
  await field(page, 'Contraseña actual').fill(ana.password);
  await typeNewPassword(page, NEW_PASSWORD);
  let lose = () => {};
  const untilLost = new Promise<void>((resolve) => (lose = resolve));
  await loseChanges(page, untilLost);
  const sent = page.waitForRequest((request) => request.method() === 'PUT');
  await button(page, 'Cambiar contraseña').click();
  await sent;
  await page.goBack();
  await button(page, 'Cerrar sesión').click();

  await button(page, 'Iniciar sesión').click();
  await page.waitForURL('**/welcome');
  await button(page, 'Iniciar sesión').click();
  await field(page, 'Correo electrónico').fill(ben.email);
  await field(page, 'Contraseña').pressSequentially(`${ben.password}\n`);
  await button(page, 'Configuración').click();
  await expect(page.getByText(ben.email)).toBeVisible();
  lose();
  await expect(page.getByText('Algo salió mal. Inténtalo de nuevo.')).toBeVisible();
  await openDevice(preview.backend, ben);
  await openDevice(preview.backend, { email: ana.email, password: NEW_PASSWORD });
  await expect(page.getByText(ben.email)).toBeVisible();
});

test('a new address counts once both addresses have confirmed it', async ({
  context,
  page,
  preview,
}) => {
  const [person, stranger] = [await createPerson(preview), await createPerson(preview)];
  const nextEmail = newEmail();
  await logIn(page, person);
  await page.goto('/account/change-email');
  async function ask(email: string, answer: string) {
    await field(page, 'Nuevo correo').fill(email);
    await button(page, 'Cambiar correo').click();
    await expect(page.getByText(answer)).toBeVisible();
  }
  await ask(person.email.toUpperCase(), 'El nuevo correo es igual al actual');
  await ask(stranger.email, 'Ya existe una cuenta con este correo');
  await loseAnswers(page, /auth\/v1\/user/, { times: 1 });
  await ask(nextEmail, 'Algo salió mal');
  await ask(nextEmail, 'Confirma el cambio');

  // The first link is opened on another device.
  await fetch((await readMessage(preview, person.email)).link!, { redirect: 'manual' });
  await page.reload();
  await expect(page.getByText(`Correo actual: ${person.email}`)).toBeVisible();

  const other = await context.newPage();
  await other.goto((await readMessage(preview, nextEmail)).link!);
  await expect(page.getByText(`Correo actual: ${nextEmail}`)).toBeVisible();
  await expect(other.getByRole('tab', { name: 'Inicio' })).toBeVisible();
  await expect(other).toHaveURL('/');
});

test('a phone number is confirmed with the code sent to it', async ({ page, preview }) => {
  const [taken, phone] = [newPhone(), newPhone()];
  const verified = page.getByText(`Número actual: +52${phone}`);
  await createPhonePerson(preview, taken);
  await logIn(page, await createPerson(preview));
  await page.goto('/settings/verify-phone');
  await field(page, 'Teléfono').fill(taken);
  await button(page, 'Enviar código').click();
  await expect(page.getByText('otra cuenta')).toBeVisible();

  const failure = page.getByText('Algo salió mal. Inténtalo de nuevo.');
  await field(page, 'Teléfono').fill(`+52 ${phone}`);
  await loseAnswers(page, /auth\/v1\/user/, { times: 1 });
  await button(page, 'Enviar código').click();
  await expect(failure).toBeVisible();
  await button(page, 'Enviar código').click();
  const code = (await readMessage(preview, `+52${phone}`)).code!;
  await field(page, 'Código de verificación').fill(code === '000000' ? '111111' : '000000');
  await button(page, 'Verificar').click();
  await expect(page.getByText('Código incorrecto o vencido.')).toBeVisible();
  await field(page, 'Código de verificación').fill(code);
  await loseAnswers(page, /auth\/v1\/verify/, { times: 1 });
  await page.keyboard.press('Enter');
  await expect(verified).toBeVisible();

  // The number that is confirmed already gets no code to wait for.
  await page.reload();
  await button(page, 'Usar otro número').click();
  await field(page, 'Teléfono').pressSequentially(`${phone}\n`);
  await expect(verified).toBeVisible();
});

test('a code for a number that somebody else has asked for since changes neither account', async ({
  page,
  preview,
}) => {
  const [person, other] = [await createPerson(preview), await createPerson(preview)];
  const phone = newPhone();
  await logIn(page, person);
  await page.goto('/settings/verify-phone');
  await field(page, 'Teléfono').fill(phone);
  await button(page, 'Enviar código').click();
  await expect(field(page, 'Código de verificación')).toBeVisible();
  const { call } = await openDevice(preview.backend, other);
  await call('PUT', '/auth/v1/user', { phone: `+52${phone}` });
  const { code } = await readMessage(preview, `+52${phone}`, 2);
  await field(page, 'Código de verificación').fill(code!);
  await button(page, 'Verificar').click();
  await expect(page.getByText('Código incorrecto o vencido.')).toBeVisible();
  const owners = await preview.sql('select id from auth.users where phone = $1', `52${phone}`);
  expect(owners).toEqual([]);
  await page.goto('/settings');
  await expect(page.getByText(person.email)).toBeVisible();
});

test('a deleted account is gone for its owner and for a second account', async ({
  browser,
  page,
  preview,
}) => {
  const { backend } = preview;
  const [seller, buyer] = [await createPerson(preview), await createPerson(preview)];
  const buyerDevice = await openDevice(backend, buyer);
  for (const [person, title] of [
    [seller, 'Radio antiguo'],
    [await createPerson(preview), 'Silla de palma'],
  ] as const) {
    const listing = await publishAs(backend, await openDevice(backend, person), { title });
    await buyerDevice.favorite(listing.id);
  }
  const second = await browser.newPage();
  await logIn(second, buyer);
  await second.goto('/favorites');
  await expect(second.getByText('Radio antiguo')).toBeVisible();

  await logIn(page, seller);
  await page.goto('/account/delete');
  await page.route('**/delete-account', (route) => route.abort(), { times: 1 });
  await button(page, 'Eliminar cuenta para siempre').click();
  await expect(page.getByText('Algo salió mal. Inténtalo de nuevo.')).toBeVisible();
  await loseAnswers(page, /delete-account/);
  await button(page, 'Eliminar cuenta para siempre').click();
  await page.waitForURL(`${preview.app}/`);
  await page.goto('/account/delete');
  await expect(button(page, 'Iniciar sesión')).toBeVisible();
  await tryLogIn(page, seller);
  await expect(page.getByText('Correo o contraseña incorrectos')).toBeVisible();

  await second.reload();
  await expect(second.getByText('Silla de palma')).toBeVisible();
  await expect(second.getByText('Radio antiguo')).toBeHidden();
  expect(await buyerDevice.call('GET', `/rest/v1/profiles?select=id&id=eq.${seller.id}`)).toEqual(
    [],
  );
  await second.close();
});

test('a session that was ended elsewhere ends here, but not for a lost network', async ({
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  const comeBack = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await logIn(page, person);
  const { call } = await openDevice(preview.backend, person);
  await call('POST', '/auth/v1/logout?scope=others');

  await page.route('**/auth/v1/user', (route) => route.abort());
  await Promise.all([page.waitForEvent('requestfailed'), page.reload()]);
  await expect(button(page, 'Configuración')).toBeVisible();
  await page.unrouteAll();
  await comeBack();
  await expect(button(page, 'Iniciar sesión')).toBeVisible();

  await logIn(page, person);
  await Promise.all([
    page.waitForResponse('**/auth/v1/user'),
    page.goto('/account/change-password'),
  ]);
  await call('POST', '/auth/v1/logout?scope=others');
  await field(page, 'Contraseña actual').fill(person.password);
  await typeNewPassword(page, NEW_PASSWORD);
  await button(page, 'Cambiar contraseña').click();
  await expect(button(page, 'Iniciar sesión')).toBeVisible();

  await logIn(page, person);
  await preview.sql('delete from auth.users where id = $1', person.id);
  const release = await hold(page, /auth\/v1\/user/);
  await page.reload();
  await expect(page.getByText('No pudimos cargar esta sección')).toBeVisible();
  release();
  await expect(button(page, 'Iniciar sesión')).toBeVisible();
});
