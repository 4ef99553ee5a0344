import { gzipSync } from 'node:zlib';

import { chromium, type Browser } from '@playwright/test';

import { CHROMIUM_OPTIONS, chromiumPath } from './chromium';
import { startPreview } from './preview';
import { fail } from './processes';

const VIEWPORT = { width: 412, height: 860 };
const CPU_SLOWDOWN = 4;

/** What the start must not load, each known by a text that stands in its code. */
const LOADED_LATER = {
  'the drawing library': 'CanvasKit',
  'the gestures of sheets': 'PanGestureHandler',
  'the schemas of forms': 'ZodError',
};

async function loadedScripts(browser: Browser, address: string) {
  const page = await browser.newPage({ viewport: VIEWPORT });
  const scripts: Promise<{ name: string; code: Buffer }>[] = [];
  // What is fetched ahead once the splash has gone is no part of the start.
  let isStarting = true;
  page.on('response', (response) => {
    if (!isStarting) return;
    const name = new URL(response.url()).pathname.split('/').pop()!;
    if (/\.(js|wasm)$/.test(name)) scripts.push(response.body().then((code) => ({ name, code })));
  });
  await page.goto(address, { waitUntil: 'load' });
  await page.locator('#splash').waitFor({ state: 'detached' });
  isStarting = false;
  return Promise.all(scripts).finally(() => page.close());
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

/** Prints the JavaScript that a visitor loads before the first screen, and how soon that comes. */
async function measure() {
  const preview = await startPreview();
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: CHROMIUM_OPTIONS });
  try {
    const scripts = await loadedScripts(browser, preview.app);
    const sizes = scripts.map(({ name, code }) => ({ name, kb: gzipSync(code).length / 1024 }));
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
  } finally {
    await browser.close();
    await preview.stop();
  }
}

measure().catch(fail);
