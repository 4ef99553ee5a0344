import type { Page } from '@playwright/test';

import { createPerson, logIn } from './support/people';
import { hold } from './support/requests';
import { expect, test } from './support/test';

const LIGHT = 'rgb(255, 255, 255)';
const DARK = 'rgb(20, 16, 16)';

const splash = (page: Page) => page.locator('#splash');
const homeTab = (page: Page) => page.getByRole('tab', { name: 'Inicio' });

/** Notes the page's colour and the first tab's label in every frame that the splash doesn't cover. */
function noteFrames() {
  const looks = new Set<string>();
  Object.assign(window, { looks });
  requestAnimationFrame(function note() {
    const tab = document.querySelector('a[role=tab]');
    const bar = tab?.closest('[role=tablist]')?.parentElement?.querySelector('path');
    if (tab && bar && !document.querySelector('#splash:not([inert])')) {
      const isDarkBar = bar.getAttribute('fill') !== '#FFFFFF';
      const { backgroundColor } = getComputedStyle(document.documentElement);
      looks.add(`${backgroundColor} ${isDarkBar} ${tab.textContent!.replace(/[^a-z]/gi, '')}`);
    }
    requestAnimationFrame(note);
  });
}

for (const { device, theme, language, background, label, lang } of [
  { device: 'light', theme: 'dark', language: 'en', background: DARK, label: 'Home', lang: 'en' },
  {
    device: 'dark',
    theme: 'light',
    language: 'fr',
    background: LIGHT,
    label: 'Inicio',
    lang: 'es-MX',
  },
  {
    device: 'dark',
    theme: 'system',
    language: 'system',
    background: DARK,
    label: 'Inicio',
    lang: 'es-MX',
  },
] as const) {
  test(`"${theme}" and "${language}" hold from the first frame on a ${device} device`, async ({
    page,
  }) => {
    await page.emulateMedia({ colorScheme: device });
    await page.addInitScript(
      (chosen) => {
        localStorage.setItem('brivola.themePreference', chosen.theme);
        localStorage.setItem('brivola.languagePreference', chosen.language);
      },
      { theme, language },
    );
    await page.addInitScript(noteFrames);
    const releaseScripts = await hold(page, /\/_expo\/.*\.js$/);

    await page.goto('/', { waitUntil: 'commit' });
    await expect(splash(page)).toHaveCSS('background-color', background);
    releaseScripts();

    await expect(splash(page)).toHaveCount(0);
    await expect
      .poll(() => page.evaluate('[...looks]'))
      .toEqual([`${background} ${background === DARK} ${label}`]);
    await expect(page.locator('html')).toHaveAttribute('lang', lang);
  });
}

test('the splash waits for the serif faces', async ({ page }) => {
  const releaseFonts = await hold(page, /Fraunces/);
  await page.goto('/', { waitUntil: 'commit' });
  await expect(homeTab(page)).toBeAttached();
  await expect(page.locator('#splash:not([inert])')).toBeVisible();
  releaseFonts();
  await expect(splash(page)).toHaveCount(0);
});

test('icons whose font was lost on the way still come', async ({ page }) => {
  await page.route('**/Icons*.ttf', (route) => route.abort(), { times: 1 });
  const secondTry = page.waitForResponse('**/Icons*.ttf?*');
  await page.goto('/');
  await secondTry;
  await expect.poll(() => page.evaluate(() => document.fonts.check('16px Icons'))).toBe(true);
});

test('the app starts although fonts, storage and backend all fail', async ({ page, preview }) => {
  await page.route(/Fraunces/, (route) => route.abort());
  await page.route(`${preview.backend.url}/**`, (route) => route.abort());
  await page.addInitScript(() => {
    Storage.prototype.getItem = Storage.prototype.setItem = () => {
      throw new Error('No storage');
    };
  });
  await page.goto('/');
  await page.getByRole('tab', { name: 'Cerca' }).click();
  await expect(page).toHaveURL('/nearby');
});

test('what only members need is loaded with the sign-in', async ({ page, preview }) => {
  const loaded: string[] = [];
  page.on('request', (request) => loaded.push(request.url()));
  page.on('websocket', (socket) => loaded.push(socket.url()));
  const forMembers = () => [
    ...new Set(loaded.flatMap((url) => url.match(/AuthenticatedSessionRuntime|realtime/) ?? [])),
  ];

  await page.goto('/', { waitUntil: 'networkidle' });
  await expect(splash(page)).toHaveCount(0);
  expect(forMembers()).toEqual([]);

  await logIn(page, await createPerson(preview));
  await expect.poll(forMembers).toEqual(['AuthenticatedSessionRuntime', 'realtime']);
});

test('the app goes on when that cannot be fetched, and fetches it later', async ({
  page,
  preview,
}) => {
  const runtime = /AuthenticatedSessionRuntime/;
  await page.route(runtime, (route) => route.abort());
  const failed = page.waitForEvent('requestfailed', (request) => runtime.test(request.url()));
  await logIn(page, await createPerson(preview));
  await failed;
  await expect(page.getByRole('button', { name: 'Configuración' })).toBeVisible();

  await page.unroute(runtime);
  const connected = page.waitForEvent('websocket');
  await page.getByRole('tab', { name: 'Cerca' }).click();
  await homeTab(page).click();
  expect((await connected).url()).toContain('realtime');
});

test.describe('the error screen', () => {
  test.use({ colorScheme: 'dark' });

  test('replaces a screen that cannot be drawn, in Spanish and light, until a retry', async ({
    page,
    preview,
  }) => {
    const person = await createPerson(preview);
    await logIn(page, person);
    await page.evaluate(() => localStorage.setItem('brivola.languagePreference', 'en'));
    await page.route(/get_my_profile_overview/, (route) =>
      route.fulfill({ json: { profile: { display_name: 7 } } }),
    );
    await page.reload();
    await expect(page.getByRole('heading', { name: 'Algo salió mal' })).toBeVisible();
    await expect(page.locator('html')).toHaveCSS('background-color', LIGHT);

    await page.unroute(/get_my_profile_overview/);
    await page.getByRole('button', { name: 'Reintentar' }).click();
    await page.getByRole('tab', { name: 'Profile' }).click();
    await expect(page.getByRole('button', { name: 'Favorites' })).toBeVisible();
    await expect(page.locator('html')).toHaveCSS('background-color', DARK);
  });
});
