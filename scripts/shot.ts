import { parseArgs } from 'node:util';

import { chromium } from '@playwright/test';

import { DEMO_USERS } from '../local-backend/demo/users';

import { CHROMIUM_OPTIONS, chromiumPath } from './chromium';
import { fail } from './processes';

const HELP = `npm run shot -- /address [--out file.png] [--as buyer|seller|moderator] [--dark] [--en]
  [--width 412] [--height 860] [--scale 2] [--tap "text or label"]… [--wait milliseconds] [--full]
  [--app http://localhost:8081]`;

/** Opens an address of the running app and saves what it shows. */
async function shoot() {
  const { values, positionals } = parseArgs({
    allowPositionals: true,
    options: {
      out: { type: 'string', default: '/tmp/shot.png' },
      as: { type: 'string' },
      dark: { type: 'boolean' },
      en: { type: 'boolean' },
      width: { type: 'string', default: '412' },
      height: { type: 'string', default: '860' },
      scale: { type: 'string', default: '1' },
      tap: { type: 'string', multiple: true, default: [] },
      wait: { type: 'string', default: '600' },
      full: { type: 'boolean' },
      app: { type: 'string', default: 'http://localhost:8081' },
    },
  });
  const address = positionals[0];
  if (!address) throw new Error(HELP);
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: CHROMIUM_OPTIONS });
  const page = await browser.newPage({
    viewport: { width: Number(values.width), height: Number(values.height) },
    deviceScaleFactor: Number(values.scale),
    colorScheme: values.dark ? 'dark' : 'light',
    locale: values.en ? 'en-US' : 'es-MX',
    timezoneId: 'America/Mexico_City',
    hasTouch: Number(values.width) < 900,
  });
  page.on('pageerror', (error) => console.error(`page error: ${error.message}`));
  page.on('console', (message) => {
    if (message.type() === 'error') console.error(`console: ${message.text().slice(0, 500)}`);
  });

  const user = DEMO_USERS.find(({ role }) => role === values.as);
  if (values.as && !user) throw new Error(HELP);
  if (user) {
    await page.goto(`${values.app}/login`);
    await page.getByTestId('login-identifier').fill(user.email);
    await page.getByTestId('login-password').fill(user.password);
    await page.getByTestId('login-submit').click();
    await page.waitForURL(/\/profile/);
  }
  await page.goto(values.app + address, { waitUntil: 'networkidle' });
  for (const name of values.tap) {
    await page.getByLabel(name).or(page.getByText(name)).first().click();
    await page.waitForTimeout(400);
  }
  await page.waitForTimeout(Number(values.wait));
  await page.screenshot({ path: values.out, fullPage: values.full });
  await browser.close();
  console.log(values.out);
}

shoot().catch(fail);
