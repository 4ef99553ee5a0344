import type { BrowserContext, Page } from '@playwright/test';

import {
  createPerson,
  createPhonePerson,
  logIn,
  newEmail,
  newPhone,
  readMessage,
} from './support/people';
import { expect, test } from './support/test';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** The app is killed and opened again: only what it has stored is left. */
async function reopen(context: BrowserContext, page: Page) {
  await page.close();
  const next = await context.newPage();
  await next.goto('/');
  return next;
}

async function askForCode(page: Page, contact: string) {
  await page.goto('/signup');
  await page.getByLabel('Correo o teléfono').fill(contact);
  await button(page, 'Enviar código').click();
  await expect(page.getByText('Enviamos un código de 6 dígitos')).toBeVisible();
}

test('a sign-up survives a killed app at every step', async ({ context, preview }) => {
  const email = newEmail();
  let page = await context.newPage();
  await askForCode(page, email);
  expect(page.url()).not.toContain('@');
  expect(page.url()).not.toContain('%40');

  page = await reopen(context, page);
  const { link } = await readMessage(preview, email);
  await page.goto(link!);
  await expect(page.getByLabel('Tu nombre')).toBeVisible();
  expect(page.url()).not.toContain('code=');

  page = await reopen(context, page);
  await page.getByLabel('Tu nombre').fill('  Ana Torres ');
  await button(page, 'Continuar').click();
  await expect(page.getByText('Crea tu contraseña')).toBeVisible();

  page = await reopen(context, page);
  await page.getByLabel('Tu nombre').fill('Ana Torres');
  await button(page, 'Continuar').click();
  await page.getByLabel('Contraseña', { exact: true }).fill('corta');
  await button(page, 'Empezar').click();
  await expect(page.getByText('La contraseña debe tener al menos 8 caracteres')).toBeVisible();
  await page.getByLabel('Contraseña', { exact: true }).fill('una-clave-segura');
  await button(page, 'Empezar').click();
  await page.waitForURL('**/profile');

  page = await reopen(context, page);
  await page.goto('/account/change-email');
  await expect(page.getByText(`Correo actual: ${email}`)).toBeVisible();
  await expect(page.getByLabel('Tu nombre')).toBeHidden();
});

test('a code is typed wrong, then pasted with the words around it', async ({ page, preview }) => {
  const email = newEmail();
  await askForCode(page, email);
  const { code } = await readMessage(preview, email);
  const field = page.getByLabel('Código de verificación');
  await field.fill(String((Number(code) + 1) % 1e6).padStart(6, '0'));
  await expect(page.getByText('Código incorrecto o vencido. Solicita uno nuevo.')).toBeVisible();
  await field.fill(`Tu código es ${code}`);
  await expect(page.getByLabel('Tu nombre')).toBeVisible();
});

test('a password logs in, a wrong one does not', async ({ page, preview }) => {
  const person = await createPerson(preview);
  await page.goto('/login');
  await page.getByTestId('login-identifier').fill(person.email);
  await page.getByTestId('login-password').fill('otra-clave-segura');
  await page.getByTestId('login-submit').click();
  await expect(page.getByText('Correo o contraseña incorrectos')).toBeVisible();
  await logIn(page, person);
});

test('a phone logs in with a code once its number has an account', async ({ page, preview }) => {
  const phone = newPhone();
  await page.goto('/login');
  await page.getByText('Teléfono', { exact: true }).click();
  await page.getByLabel('Teléfono', { exact: true }).fill(phone);
  await button(page, 'Enviar código').click();
  await expect(page.getByText('No encontramos una cuenta con ese teléfono')).toBeVisible();

  await createPhonePerson(preview, phone);
  await button(page, 'Enviar código').click();
  await expect(page.getByText(`Enviamos un código de 6 dígitos al +52${phone}`)).toBeVisible();
  expect(page.url()).not.toContain(phone);
  const { code } = await readMessage(preview, `+52${phone}`);
  await page.getByLabel('Código de verificación').fill(code!);
  await page.waitForURL('**/profile');
});

test('an Apple account signs in through a window of its own', async ({ page, context }) => {
  await page.goto('/welcome');
  const opening = context.waitForEvent('page');
  await button(page, 'Continuar con Apple').click();
  const provider = await opening;
  await provider.getByLabel('Correo').fill(newEmail());
  await provider.getByRole('button', { name: 'Continuar' }).click();
  await page.waitForURL('**/profile');
  expect(provider.isClosed()).toBe(true);
});
