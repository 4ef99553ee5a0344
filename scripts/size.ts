import { chromium, type Browser } from '@playwright/test';

import { CHROMIUM_OPTIONS, chromiumPath } from './chromium';
import { gzippedKb, MOST_REPEATED, watchScripts, weigh } from './loaded-code';
import { startPreview, type Preview } from './preview';
import { fail } from './processes';

const VIEWPORT = { width: 412, height: 860 };
const CPU_SLOWDOWN = 4;

/** What the start must not load, each known by a text that stands in its code. */
const LOADED_LATER = {
  'the drawing library': 'CanvasKit',
  'the gestures of sheets': 'PanGestureHandler',
  'the schemas of forms': 'ZodError',
};

/** The screens of a purchase. Their code is the same for any id. */
const ID = '00000000-0000-4000-8000-000000000000';
const BEFORE_LOGGING_IN = ['/welcome', '/signup', '/verify-otp', '/login'];
const AFTER_LOGGING_IN = [
  '/listing/new',
  '/my-listings',
  '/search',
  '/search/results',
  `/listing/${ID}`,
  '/favorites',
  '/chats',
  `/chat/${ID}`,
  `/review/${ID}`,
  `/user/${ID}`,
  '/transactions',
];

async function scriptsOfStart(browser: Browser, address: string) {
  const page = await browser.newPage({ viewport: VIEWPORT });
  const scripts = watchScripts(page);
  await page.goto(address, { waitUntil: 'load' });
  // What is fetched ahead once the splash has gone is no part of the start.
  await page.locator('#splash').waitFor({ state: 'detached' });
  return scripts().finally(() => page.close());
}

async function scriptsOfPurchase(browser: Browser, { app, users }: Preview) {
  const page = await browser.newPage({ viewport: VIEWPORT });
  const scripts = watchScripts(page);
  async function walk(addresses: string[]) {
    for (const address of addresses) {
      await page.goto(app + address);
      await page.locator('#splash').waitFor({ state: 'detached' });
      await page.waitForLoadState('networkidle');
    }
  }
  await walk(BEFORE_LOGGING_IN);
  const buyer = users.find(({ role }) => role === 'buyer')!;
  await page.getByTestId('login-identifier').fill(buyer.email);
  await page.getByTestId('login-password').fill(buyer.password);
  await page.getByTestId('login-submit').click();
  await page.waitForURL(/\/profile/);
  await walk(AFTER_LOGGING_IN);
  return scripts().finally(() => page.close());
}

/** Milliseconds until the splash gives way, on a first and on a second visit. */
async function startTimes(browser: Browser, address: string) {
  const page = await browser.newPage({ viewport: VIEWPORT });
  const tools = await page.context().newCDPSession(page);
  await tools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
  const visit = async () => {
    await page.goto(address, { waitUntil: 'commit' });
    const time = await page.waitForFunction(
      () =>
        document.querySelector('[data-testid=listing-grid]') &&
        !document.querySelector('#splash:not([inert])') &&
        performance.now(),
    );
    await page.waitForLoadState('networkidle');
    return Math.round(Number(await time.jsonValue()));
  };
  return [await visit(), await visit()];
}

/** Prints the JavaScript that a visitor loads before the first screen, how soon that comes, and what a purchase loads. */
async function measure() {
  const preview = await startPreview();
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: CHROMIUM_OPTIONS });
  try {
    const scripts = await scriptsOfStart(browser, preview.app);
    const sizes = scripts.map(({ name, code }) => ({ name, kb: gzippedKb(code) }));
    const totalKb = sizes.reduce((sum, { kb }) => sum + kb, 0);
    console.log(`JavaScript before the first screen: ${Math.round(totalKb)} KB gzipped`);
    for (const { name, kb } of sizes.sort((a, b) => b.kb - a.kb).slice(0, 5)) {
      console.log(`  ${String(Math.round(kb)).padStart(5)} KB  ${name}`);
    }
    for (const [what, text] of Object.entries(LOADED_LATER)) {
      const script = scripts.find(({ code }) => code.includes(text));
      if (script) throw new Error(`The start loads ${what}, in ${script.name}.`);
    }
    const [first, second] = await startTimes(browser, preview.app);
    console.log(
      `First screen on a processor ${CPU_SLOWDOWN} times slower: ${first} ms, next visit ${second} ms`,
    );
    const purchase = await scriptsOfPurchase(browser, preview);
    const { loadedKb, repeated } = weigh(purchase);
    console.log(
      `JavaScript over a purchase: ${Math.round(loadedKb)} KB gzipped in ${purchase.length} files, ${repeated.toFixed(2)} times its modules counted once`,
    );
    if (repeated > MOST_REPEATED) throw new Error(`That is more than ${MOST_REPEATED} times.`);
  } finally {
    await browser.close();
    await preview.stop();
  }
}

measure().catch(fail);
