import type { Page } from '@playwright/test';

import { patience } from '../scripts/machine';

import { button } from './support/locators';
import { createPerson, logIn } from './support/people';
import { ROUTES } from './support/routes';
import { expect, test } from './support/test';

const ANY_ID = '00000000-0000-4000-8000-000000000000';

const ADDRESSES = ROUTES.filter((route) => route !== '/not-found').map((route) =>
  route.replace(/\[\w+\]/, ANY_ID),
);

const tab = (page: Page, name: string) => page.getByRole('tab', { name });

test('for somebody new, every address opens a screen with a way on', async ({ page, preview }) => {
  test.setTimeout(patience(600_000));
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(`${page.url()}: ${message}`));
  await logIn(page, await createPerson(preview));

  for (const address of ADDRESSES) {
    await test.step(address, async () => {
      await page.goto(address);
      const wayOn = button(page, 'Volver').or(button(page, 'Cerrar')).or(tab(page, 'Inicio'));
      await wayOn.first().click({ trial: true });
      // Nothing has that id, which a page may well say.
      const fault = address.includes(ANY_ID)
        ? 'Algo salió mal'
        : /Página no encontrada|Algo salió mal/;
      await expect(page.getByText(fault)).toHaveCount(0);
    });
  }
  expect(errors).toEqual([]);
});

test('addresses that lead elsewhere, and ways out of a screen opened by a link', async ({
  page,
}) => {
  await page.goto(`/listing/${ANY_ID}/nonsense`);
  await expect(page.getByRole('heading', { name: 'Página no encontrada' }).first()).toBeVisible();
  await button(page, 'Ir al inicio').click();
  await expect(page).toHaveURL('/');

  await page.goto('/settings');
  await expect(page.getByRole('heading', { name: 'Configuración' })).toBeVisible();
  await button(page, 'Cerrar').click();
  await expect(page).toHaveURL('/');

  await page.goto('/text-layout-gallery');
  await expect(page).toHaveURL('/');

  await page.goto('/(tabs)/nearby');
  await expect(tab(page, 'Cerca')).toHaveAttribute('aria-selected', 'true');
});

test('a guest switches between the open tabs and is welcomed at the others', async ({ page }) => {
  await page.goto('/');
  await tab(page, 'Cerca').click();
  for (const name of ['Chats', 'Perfil']) {
    await tab(page, name).click();
    await expect(page).toHaveURL('/welcome');
    await button(page, 'Cerrar').click();
    await expect(page).toHaveURL('/nearby');
  }
});

test('the raised sell button opens a new listing over the tab', async ({ page, preview }) => {
  await logIn(page, await createPerson(preview));
  await tab(page, 'Chats').click();
  await expect(page).toHaveURL('/chats');

  const frame = (await button(page, 'Publicar').boundingBox())!;
  await page.mouse.click(frame.x + frame.width / 2, frame.y - 10);
  await expect(page).toHaveURL('/listing/new');
  await button(page, 'Cerrar').click();
  await expect(page).toHaveURL('/chats');
});

test('from 900 wide the header takes the place of the tab bar', async ({ page }) => {
  await page.setViewportSize({ width: 899, height: 800 });
  await page.goto('/nearby');
  await expect(page.getByRole('tablist').last()).toBeVisible();
  await expect(page.getByRole('banner')).toHaveCount(0);

  await page.setViewportSize({ width: 900, height: 800 });
  await expect(page.getByRole('banner')).toHaveCSS('height', '67px');
  await expect(page.getByRole('link', { name: 'Mi perfil' })).toBeInViewport({ ratio: 1 });
  await expect(tab(page, 'Inicio')).toHaveCount(0);
});

test('the header searches and leads everywhere', async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.goto('/');
  const header = page.getByRole('banner');
  const field = header.getByRole('textbox');
  const home = header.getByRole('link', { name: 'Inicio' });

  await field.fill('  lámpara ');
  await expect(button(page, 'Buscar con una foto')).toHaveCount(0);
  await field.press('Enter');
  await expect(page).toHaveURL('/search/results?q=l%C3%A1mpara');
  await expect(page.getByText('para «lámpara»')).toBeVisible();
  await field.fill('silla');
  await field.press('Enter');
  await expect(page).toHaveURL('/search/results?q=silla');
  // The second search took the first one's place.
  await expect(page.getByText('para «silla»')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL('/');

  for (const [control, address] of [
    [button(page, 'Chats'), '/chats'],
    [button(page, 'Notificaciones'), '/notifications'],
    [header.getByRole('link', { name: 'Mi perfil' }), '/profile'],
  ] as const) {
    await page.goto('/');
    await control.click();
    await expect(page).toHaveURL(address);
    await home.click();
    await expect(page).toHaveURL('/');
  }
});

for (const network of ['with', 'without']) {
  test(`somebody signs out ${network} a network and stays signed out`, async ({
    page,
    preview,
  }) => {
    const person = await createPerson(preview);
    await logIn(page, person);
    await button(page, 'Configuración').click();
    await expect(page.getByText(person.email)).toBeVisible();
    if (network === 'without') {
      await page.route(`${preview.backend.url}/**`, (route) => route.abort());
    }
    await button(page, 'Cerrar sesión').click();
    await expect(page.getByText('Inicia sesión para continuar')).toBeVisible();

    await expect(page).toHaveURL('/profile');

    await page.unrouteAll();
    await page.reload();
    await button(page, 'Iniciar sesión').click();
    await expect(page).toHaveURL('/welcome');
  });
}

test('the browser’s back retraces the tabs visited from the desktop header', async ({
  page,
  preview,
}) => {
  await page.setViewportSize({ width: 900, height: 800 });
  await logIn(page, await createPerson(preview));
  await page.goto('/');
  const search = page.getByRole('banner').getByRole('textbox');
  expect((await search.boundingBox())!.width).toBeGreaterThan(140);

  await button(page, 'Chats').click();
  await expect(page).toHaveURL('/chats');
  await page.getByRole('link', { name: 'Mi perfil' }).click();
  await expect(page).toHaveURL('/profile');
  await button(page, /^Reseñas/).click();
  await expect(page).toHaveURL(/\/user\//);
  await page.getByRole('link', { name: 'Inicio' }).click();
  await expect(page).toHaveURL('/');
  for (const address of ['/profile', '/chats', '/']) {
    await page.goBack();
    await expect(page).toHaveURL(address);
  }
});
