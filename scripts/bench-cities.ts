import { parseArgs } from 'node:util';

import { chromium } from '@playwright/test';

import { CHROMIUM_OPTIONS, chromiumPath } from './chromium';
import { startPreview } from './preview';

/** A frame and a half at 60 a second. */
const LATE_MS = 25;
const TYPED = ['san luis', 'a', 'guadalajara', 'e', 'monterrey', 'cuauhtemoc'];

const WATCH_FRAMES = `{
  window.frameTimes = [];
  let last;
  requestAnimationFrame(function watch(now) {
    if (last) frameTimes.push(now - last);
    last = now;
    requestAnimationFrame(watch);
  });
}`;

/** Types into the city picker of the production build and tells how its frames kept up. */
async function bench() {
  const { values } = parseArgs({ options: { slowdown: { type: 'string', default: '1' } } });
  const preview = await startPreview();
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: CHROMIUM_OPTIONS });
  try {
    const page = await browser.newPage({ viewport: { width: 412, height: 860 }, locale: 'es-MX' });
    await page.goto(`${preview.app}/nearby`, { waitUntil: 'networkidle' });
    await page.getByRole('button', { name: 'Ubicación', exact: true }).click();
    await page.getByText('Ciudades populares').waitFor();
    await page.getByRole('dialog').getByRole('textbox').click();
    const tools = await page.context().newCDPSession(page);
    await tools.send('Emulation.setCPUThrottlingRate', { rate: Number(values.slowdown) });

    await page.evaluate(WATCH_FRAMES);
    const keys = TYPED.flatMap((text) => [...text, ...Array(text.length).fill('Backspace')]);
    for (const key of keys) await page.keyboard.press(key, { delay: 120 });
    const frames = await page.evaluate<number[]>('frameTimes');
    const late = frames.filter((ms) => ms > LATE_MS).length;
    const worst = Math.max(...frames).toFixed(0);
    console.log(`${keys.length} keys: ${late} of ${frames.length} frames late, worst ${worst} ms`);
  } finally {
    await browser.close();
    await preview.stop();
  }
}

void bench();
