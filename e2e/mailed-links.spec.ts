import type { Page } from '@playwright/test';

import { expect, test } from './support/discreet-test';
import { button, field } from './support/locators';
import { ageMessages, createPerson, newEmail, readMessage } from './support/people';
import { loseAnswers } from './support/requests';

const INVALID = 'Enlace no válido';

async function askForRecovery(page: Page, email: string) {
  await page.goto('/forgot-password');
  await field(page, 'Correo electrónico').pressSequentially(`${email}\n`);
}

async function askForCode(page: Page, email: string) {
  await page.goto('/signup');
  await field(page, 'Correo o teléfono').pressSequentially(`${email}\n`);
  await expect(field(page, 'Código de verificación')).toBeVisible();
}

test('a late link, a used one and one in another browser each lead to a new one', async ({
  page,
  browser,
  preview,
}) => {
  const { email } = await createPerson(preview);
  await askForRecovery(page, email);
  const { link } = await readMessage(preview, email);
  await ageMessages(preview, email, 301);
  for (const state of ['late', 'used']) {
    await page.goto(link!);
    await expect(page.getByText(INVALID), state).toBeVisible();
  }
  await button(page, '¿Olvidaste tu contraseña?').click();
  await expect(button(page, 'Enviar enlace')).toBeVisible();

  const newcomer = newEmail();
  await askForCode(page, newcomer);
  const elsewhere = await browser.newPage();
  await elsewhere.goto((await readMessage(preview, newcomer)).link!);
  await expect(elsewhere.getByText(INVALID)).toBeVisible();
  await button(elsewhere, 'Volver a empezar').click();
  await expect(field(elsewhere, 'Correo o teléfono')).toBeVisible();
  await elsewhere.close();
});

test('a link outlives a lost answer and a failed second request, and its form a reload', async ({
  page,
  preview,
}) => {
  const { email } = await createPerson(preview);
  const failure = page.getByText('Algo salió mal');
  await loseAnswers(page, /auth\/v1\/recover/, { times: 1 });
  await askForRecovery(page, email);
  await expect(failure).toBeVisible();
  const { link } = await readMessage(preview, email);
  await page.route('**/auth/v1/recover*', (route) => route.abort());
  await askForRecovery(page, email);
  await expect(failure).toBeVisible();

  await page.goto(link!);
  await expect(field(page, 'Nueva contraseña')).toBeVisible();
  await page.reload();
  await expect(field(page, 'Nueva contraseña')).toBeVisible();

  await page.clock.setSystemTime(Date.now() + 16 * 60_000);
  await page.reload();
  await expect(page.getByText(INVALID)).toBeVisible();

  await page.clock.setSystemTime(Date.now());
  await page.reload();
  await field(page, 'Nueva contraseña').fill('la-clave-nueva');
  await field(page, 'Confirmar contraseña').pressSequentially('la-clave-nueva\n');
  await page.waitForURL('**/profile');
  await page.goto('/reset-password');
  await expect(page.getByText(INVALID)).toBeVisible();
});

test('the tab that asked for the mail follows the one that finishes the sign-up', async ({
  page,
  context,
  preview,
}) => {
  const email = newEmail();
  await askForCode(page, email);
  const other = await context.newPage();
  await other.goto((await readMessage(preview, email)).link!);
  await expect(field(other, 'Tu nombre')).toBeVisible();

  await other.reload();
  await field(other, 'Tu nombre').pressSequentially('Ana');
  await expect(other.getByLabel('Tu nombre', { exact: true })).toHaveCount(1);
  await other.keyboard.press('Enter');
  await field(other, 'Contraseña').pressSequentially('una-clave-segura\n');
  await other.waitForURL('**/profile');
  await expect(page).toHaveURL('/profile');
});

test('a member who opens the link of the mail whose code has served finds the app', async ({
  page,
  preview,
}) => {
  const email = newEmail();
  await askForCode(page, email);
  const { code, link } = await readMessage(preview, email);
  await field(page, 'Código de verificación').fill(code!);
  await field(page, 'Tu nombre').pressSequentially('Ana\n');
  await field(page, 'Contraseña').pressSequentially('una-clave-segura\n');
  await page.waitForURL('**/profile');
  await page.goto(link!);
  await expect(page.getByRole('tab', { name: 'Inicio' })).toBeVisible();
  await expect(page.getByText(INVALID)).toBeHidden();
});
