import type { Page } from '@playwright/test';

import { expect, test } from './support/discreet-test';
import { boxOf, button, field } from './support/locators';
import {
  ageMessages,
  createPerson,
  logIn,
  newEmail,
  newPhone,
  readMessage,
} from './support/people';
import { loseAnswers } from './support/requests';

const WRONG_CODE = 'Código incorrecto o vencido. Solicita uno nuevo.';
const PASSWORD = 'una-clave-segura';

/** The app is killed and opened again: only what it has stored is left. */
async function reopen(page: Page) {
  await page.close();
  const next = await page.context().newPage();
  await next.goto('/');
  return next;
}

async function askForCode(page: Page, contact: string) {
  await page.goto('/signup');
  await field(page, 'Correo o teléfono').fill(contact);
  await button(page, 'Enviar código').click();
  await expect(field(page, 'Código de verificación')).toBeVisible();
}

async function giveName(page: Page) {
  await field(page, 'Tu nombre').fill('  Ana Torres ');
  await button(page, 'Continuar').click();
  await expect(page.getByText('Crea tu contraseña')).toBeVisible();
}

test('a sign-up survives a killed app at every step', async ({ page: first, preview }) => {
  test.slow();
  const email = newEmail();
  await askForCode(first, email);

  let page = await reopen(first);
  await askForCode(page, email);
  await field(page, 'Código de verificación').fill((await readMessage(preview, email)).code!);
  await expect(field(page, 'Tu nombre')).toBeVisible();

  page = await reopen(page);
  await giveName(page);

  page = await reopen(page);
  await giveName(page);
  await field(page, 'Contraseña').fill('1234567');
  await button(page, 'Empezar').click();
  await expect(page.getByText('La contraseña debe tener al menos 8 caracteres')).toBeVisible();
  await field(page, 'Contraseña').fill(PASSWORD);
  await loseAnswers(page, /auth\/v1\/user/);
  await button(page, 'Empezar').click();
  await expect(page.getByText('Algo salió mal. Inténtalo de nuevo.')).toBeVisible();
  await page.unrouteAll({ behavior: 'wait' });
  await button(page, 'Empezar').click();
  await page.waitForURL('**/profile');

  page = await reopen(page);
  await page.goto('/account/change-email');
  await expect(page.getByText(`Correo actual: ${email}`)).toBeVisible();
  await expect(field(page, 'Tu nombre')).toBeHidden();

  await page.evaluate(() => localStorage.clear());
  await logIn(page, { email, password: PASSWORD });
  await expect(page.getByText('Ana Torres').filter({ visible: true }).first()).toBeVisible();
});

test('the link in the mail serves in place of the code', async ({ page: first, preview }) => {
  const email = newEmail();
  await askForCode(first, email);
  const page = await reopen(first);
  await page.goto((await readMessage(preview, email)).link!);
  await expect(field(page, 'Tu nombre')).toBeVisible();
});

test('a phone number signs up with the keyboard alone', async ({ page, preview }) => {
  const phone = newPhone();
  const answer = async (label: string, text: string) => {
    await expect(field(page, label)).toBeFocused();
    await page.keyboard.type(text);
  };
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.goto('/welcome');
  await button(page, 'Crear cuenta').press('Enter');

  await answer('Correo o teléfono', `(${phone.slice(0, 2)}) ${phone.slice(2)}\n`);
  await expect(page.getByText(`Enviamos un código de 6 dígitos al +52${phone}`)).toBeVisible();
  await answer('Código de verificación', (await readMessage(preview, `+52${phone}`)).code!);
  await answer('Tu nombre', ' \n');
  await expect(page.getByText('Escribe tu nombre')).toBeVisible();
  await answer('Tu nombre', 'Ana\n');
  await expect(page.getByRole('progressbar', { name: 'Paso 4 de 4' })).toBeVisible();
  await answer('Contraseña', `${PASSWORD}\n`);
  await page.waitForURL('**/profile');
});

test('a wrong and an expired code are refused, and a new one is sent after the wait', async ({
  page,
  preview,
}) => {
  const email = newEmail();
  await page.clock.install();
  await askForCode(page, email);
  const code = (await readMessage(preview, email)).code!;
  const input = field(page, 'Código de verificación');
  await input.fill(String((Number(code) + 1) % 1e6).padStart(6, '0'));
  await expect(page.getByText(WRONG_CODE)).toBeVisible();

  await ageMessages(preview, email, 24 * 3600);
  const refusal = page.waitForResponse('**/auth/v1/verify');
  await input.fill(code);
  expect((await refusal).ok()).toBe(false);
  await expect(page.getByText(WRONG_CODE)).toBeVisible();
  await input.click({ position: { x: 10, y: 10 } });
  await expect(input).toHaveJSProperty('selectionStart', 6);

  await page.clock.fastForward(60_000);
  const resend = await boxOf(button(page, 'Reenviar código'));
  await expect(button(page, 'Reenviar código')).toBeEnabled();
  await page.mouse.click(resend.x + resend.width / 2, resend.y + resend.height + 10);
  await expect(page.getByRole('button', { name: /^Reenviar en \d+s$/ })).toBeDisabled();
  await expect(input).toHaveValue('');
  await input.click();
  await page.keyboard.type((await readMessage(preview, email, 2)).code!);
  await expect(field(page, 'Tu nombre')).toBeVisible();
});

test('going back keeps what was typed, and the way forward stays open', async ({
  page,
  preview,
}) => {
  const [mistyped, email] = [newEmail(), newEmail()];
  await askForCode(page, mistyped);
  await button(page, '¿Correo equivocado?').click();
  await expect(field(page, 'Correo o teléfono')).toHaveValue(mistyped);
  await field(page, 'Correo o teléfono').fill(email);
  await button(page, 'Enviar código').click();
  await field(page, 'Código de verificación').fill((await readMessage(preview, email)).code!);
  await giveName(page);

  await button(page, 'Volver').click();
  await button(page, 'Verificar').click();
  await giveName(page);
});

test('an address that has an account is told nothing, and its code logs in', async ({
  page,
  preview,
}) => {
  const { email } = await createPerson(preview);
  await askForCode(page, email);
  await field(page, 'Código de verificación').fill((await readMessage(preview, email)).code!);
  await page.waitForURL('**/profile');
});

test('a later step that is opened without the earlier ones leads to the first', async ({
  page,
}) => {
  await page.goto('/set-password');
  await button(page, 'Volver a empezar').click();
  await expect(field(page, 'Correo o teléfono')).toBeVisible();
  await page.goto('/verify-otp?mode=signup');
  await expect(field(page, 'Correo o teléfono')).toBeVisible();
  await button(page, 'Volver').click();
  await expect(button(page, 'Continuar con Apple')).toBeVisible();
});
