import type { Page } from '@playwright/test';

import { createPerson, logIn, newEmail, newPhone, readMessage } from './support/people';
import { expect, test } from './support/test';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a forgotten password is replaced from the link in the mail', async ({
  browser,
  context,
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  const otherDevice = await (await browser.newContext({ baseURL: preview.app })).newPage();
  await logIn(otherDevice, person);

  await page.goto('/forgot-password');
  await page.getByLabel('Correo electrónico').fill(person.email);
  await button(page, 'Enviar enlace').click();
  await expect(page.getByText(`Si existe una cuenta con ${person.email}`)).toBeVisible();

  const { link } = await readMessage(preview, person.email);
  const mailWindow = await context.newPage();
  await mailWindow.goto(link!);
  await expect(mailWindow.getByText('Elige una nueva contraseña para tu cuenta.')).toBeVisible();
  expect(mailWindow.url()).not.toContain('code=');

  await mailWindow.getByLabel('Nueva contraseña').fill('otra');
  await mailWindow.getByLabel('Confirmar contraseña').fill('distinta');
  await button(mailWindow, 'Restablecer contraseña').click();
  await expect(
    mailWindow.getByText('La contraseña debe tener al menos 8 caracteres'),
  ).toBeVisible();
  await expect(mailWindow.getByText('Las contraseñas no coinciden')).toBeVisible();

  for (const [password, refusal] of [
    [person.password, 'La nueva contraseña debe ser diferente a la anterior'],
    ['la-clave-nueva', null],
  ] as const) {
    await mailWindow.getByLabel('Nueva contraseña').fill(password);
    await mailWindow.getByLabel('Confirmar contraseña').fill(password);
    await button(mailWindow, 'Restablecer contraseña').click();
    if (refusal) await expect(mailWindow.getByText(refusal)).toBeVisible();
  }
  await mailWindow.waitForURL('**/profile');

  // Being signed in is not enough to choose a password without the old one.
  await mailWindow.goto('/reset-password');
  await expect(mailWindow.getByText('Enlace no válido')).toBeVisible();
  await mailWindow.goto(link!);
  await expect(mailWindow.getByText('Elige una nueva contraseña')).toBeHidden();

  await otherDevice.evaluate(() => localStorage.clear());
  await logIn(otherDevice, { ...person, password: 'la-clave-nueva' });
});

test('a known password is changed with the old one', async ({ page, preview }) => {
  const person = await createPerson(preview);
  await logIn(page, person);
  await page.goto('/account/change-password');
  await page.getByLabel('Contraseña actual').fill('no-es-esta');
  await page.getByLabel('Nueva contraseña').fill('la-clave-nueva');
  await page.getByLabel('Confirmar contraseña').fill('la-clave-nueva');
  await button(page, 'Cambiar contraseña').click();
  await expect(page.getByText('La contraseña actual es incorrecta')).toBeVisible();
  await page.getByLabel('Contraseña actual').fill(person.password);
  await button(page, 'Cambiar contraseña').click();
  await page.waitForURL('**/settings');
});

test('a new address counts once both addresses have confirmed it', async ({ page, preview }) => {
  const person = await createPerson(preview);
  const nextEmail = newEmail();
  await logIn(page, person);
  await page.goto('/account/change-email');
  await page.getByLabel('Nuevo correo').fill(person.email.toUpperCase());
  await button(page, 'Cambiar correo').click();
  await expect(page.getByText('El nuevo correo es igual al actual')).toBeVisible();
  await page.getByLabel('Nuevo correo').fill(nextEmail);
  await button(page, 'Cambiar correo').click();
  await expect(page.getByText('Confirma el cambio')).toBeVisible();

  for (const [address, current] of [
    [person.email, person.email],
    [nextEmail, nextEmail],
  ] as const) {
    const { link } = await readMessage(preview, address);
    await page.goto(link!);
    await page.waitForURL((url) => url.search === '');
    await page.goto('/account/change-email');
    await expect(page.getByText(`Correo actual: ${current}`)).toBeVisible();
  }
});

test('a phone number is confirmed with the code sent to it', async ({ page, preview }) => {
  const phone = newPhone();
  await logIn(page, await createPerson(preview));
  await page.goto('/settings/verify-phone');
  await page.getByLabel('Teléfono', { exact: true }).fill(`+52 ${phone}`);
  await button(page, 'Enviar código').click();
  const { code } = await readMessage(preview, `+52${phone}`);
  await page.getByLabel('Código de verificación').fill(code!);
  await button(page, 'Verificar').click();
  await expect(page.getByText(`Número actual: +52${phone}`)).toBeVisible();
});

test('a deleted account is gone for its owner and for everybody else', async ({
  page,
  preview,
}) => {
  const person = await createPerson(preview);
  const profileSeenByOthers = async () => {
    const { url, anonKey } = preview.backend;
    const response = await fetch(`${url}/rest/v1/profiles?select=id&id=eq.${person.id}`, {
      headers: { apikey: anonKey },
    });
    return response.json();
  };
  await logIn(page, person);
  expect(await profileSeenByOthers()).toEqual([{ id: person.id }]);

  await page.goto('/account/delete');
  await button(page, 'Eliminar cuenta definitivamente').click();
  await page.waitForURL(`${preview.app}/`);
  expect(await profileSeenByOthers()).toEqual([]);

  await page.goto('/login');
  await page.getByTestId('login-identifier').fill(person.email);
  await page.getByTestId('login-password').fill(person.password);
  await page.getByTestId('login-submit').click();
  await expect(page.getByText('Correo o contraseña incorrectos')).toBeVisible();
});
