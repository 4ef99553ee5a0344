import type { Page } from '@playwright/test';

import { expect, test } from './support/discreet-test';
import { button, field } from './support/locators';
import {
  createPerson,
  createPhonePerson,
  createUnconfirmedPerson,
  newEmail,
  newPhone,
  readMessage,
  tryLogIn,
} from './support/people';
import { hold } from './support/requests';

const WRONG_LOGIN = 'Correo o contraseña incorrectos';

test('a wrong password and an unknown address get the same answer', async ({ page, preview }) => {
  const person = await createPerson(preview);
  await tryLogIn(page, { ...person, email: newEmail() });
  await expect(page.getByText(WRONG_LOGIN)).toBeVisible();
  await tryLogIn(page, { ...person, password: 'otra-clave-segura' });
  await expect(page.getByText(WRONG_LOGIN)).toBeVisible();
  await expect(button(page, 'Iniciar sesión')).toBeFocused();

  await field(page, 'Contraseña').fill(person.password);
  await button(page, 'Iniciar sesión').click();
  await page.waitForURL('**/profile');
});

test('the keyboard reaches every control in order, and Enter logs in', async ({
  page,
  preview,
}) => {
  const { email, password } = await createPerson(preview);
  await page.goto('/login');
  await expect(button(page, 'Iniciar sesión')).toBeEnabled();
  await field(page, 'Correo electrónico').focus();
  for (const control of [
    field(page, 'Contraseña'),
    button(page, 'Mostrar contraseña'),
    page.getByRole('link', { name: '¿Olvidaste tu contraseña?' }),
    button(page, 'Iniciar sesión'),
    page.getByRole('link', { name: 'Crear cuenta' }),
  ]) {
    await page.keyboard.press('Tab');
    await expect(control).toBeFocused();
  }

  await field(page, 'Correo electrónico').pressSequentially(`${email}\n`);
  await expect(field(page, 'Contraseña')).toBeFocused();
  await page.keyboard.type(`${password}x\n`);
  await expect(page.getByText(WRONG_LOGIN)).toBeVisible();
  await page.keyboard.press('Backspace');
  await page.keyboard.press('Enter');
  await page.waitForURL('**/profile');
});

test('a phone logs in with a code once its number has an account', async ({ page, preview }) => {
  const phone = newPhone();
  await page.goto('/login');
  await page.getByText('Teléfono', { exact: true }).click();
  await field(page, 'Teléfono').fill(phone);
  await button(page, 'Enviar código').click();
  await expect(page.getByText('No encontramos una cuenta con ese teléfono')).toBeVisible();

  await createPhonePerson(preview, phone);
  await button(page, 'Enviar código').click();
  await expect(page.getByText(`Enviamos un código de 6 dígitos al +52${phone}`)).toBeVisible();
  expect(page.url()).not.toContain(phone);
  const { code } = await readMessage(preview, `+52${phone}`);
  await field(page, 'Código de verificación').fill(code!);
  await page.waitForURL('**/profile');
});

test('an unconfirmed address gets its mail again', async ({ page, preview }) => {
  const person = await createUnconfirmedPerson(preview);
  await tryLogIn(page, person);
  await expect(page.getByText('Confirma tu correo antes de iniciar sesión.')).toBeVisible();
  await field(page, 'Correo electrónico').fill(newEmail());
  await button(page, 'Reenviar correo de confirmación').click();
  await expect(page.getByText('Te reenviamos el correo de confirmación.')).toBeVisible();

  const exchange = page.waitForResponse(/grant_type=pkce/);
  await page.goto((await readMessage(preview, person.email)).link!);
  expect((await exchange).ok()).toBe(true);
});

test.describe('the captcha', () => {
  const SCRIPT = '**/captcha/api.js*';

  test('holds an early Enter back until it has its token', async ({ page, preview }) => {
    const { email, password } = await createPerson(preview);
    const letThrough = await hold(page, '**/captcha/token');
    await page.goto('/login');
    await field(page, 'Correo electrónico').fill(email);
    await field(page, 'Contraseña').pressSequentially(`${password}\n`);
    await expect(button(page, 'Iniciar sesión')).toBeDisabled();
    letThrough();
    await page.waitForURL('**/profile');
  });

  for (const [what, address, code] of [
    ['script', SCRIPT, 'load-error'],
    ['challenge', '**/captcha/token', 'network-error'],
  ] as const) {
    test(`says so when its ${what} fails, and tries again`, async ({ page }) => {
      await page.route(address, (route) => route.abort(), { times: 1 });
      await page.goto('/login');
      await expect(page.getByText(`verificación de seguridad. Código: ${code}.`)).toBeVisible();
      await expect(button(page, 'Iniciar sesión')).toBeDisabled();
      await button(page, 'Reintentar verificación').click();
      await expect(button(page, 'Iniciar sesión')).toBeEnabled();
    });
  }

  test('gives up on a script that never comes', async ({ page }) => {
    await page.clock.install();
    await page.route(SCRIPT, () => {});
    const asked = page.waitForRequest(SCRIPT);
    await page.goto('/login', { waitUntil: 'commit' });
    await asked;
    await page.clock.fastForward(20_000);
    await expect(button(page, 'Reintentar verificación')).toBeVisible();
  });

  test('is renewed after the service has refused its token', async ({ page, preview }) => {
    await page.route(
      '**/captcha/token',
      (route) =>
        route.fulfill({
          json: { token: 'forged' },
          headers: { 'access-control-allow-origin': '*' },
        }),
      { times: 1 },
    );
    await tryLogIn(page, await createPerson(preview));
    await expect(page.getByText('La verificación de seguridad falló.')).toBeVisible();
    await button(page, 'Iniciar sesión').click();
    await page.waitForURL('**/profile');
  });
});

test('the window of Apple is closed, then refuses, then signs in', async ({ page, context }) => {
  async function openApple(): Promise<Page> {
    const opening = context.waitForEvent('page');
    await button(page, 'Continuar con Apple').click();
    const apple = await opening;
    await expect(apple.getByLabel('Correo')).toBeVisible();
    return apple;
  }
  const failure = page.getByText('No pudimos iniciar sesión con ese proveedor.');
  await page.goto('/welcome');

  await (await openApple()).close();
  await expect(button(page, 'Continuar con Apple')).toBeEnabled();
  await expect(failure).toBeHidden();

  await button(await openApple(), 'Cancelar').click({ noWaitAfter: true });
  await expect(failure).toBeVisible();

  const apple = await openApple();
  await apple.getByLabel('Correo').fill(newEmail());
  await button(apple, 'Continuar').click({ noWaitAfter: true });
  await page.waitForURL('**/profile');
  await expect.poll(() => context.pages()).toHaveLength(1);
});
