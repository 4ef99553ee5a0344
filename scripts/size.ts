import { gzipSync } from 'node:zlib';

import { chromium } from '@playwright/test';

import { CHROMIUM_OPTIONS, chromiumPath } from './chromium';
import { startPreview } from './preview';
import { fail } from './processes';

/** Prints the JavaScript that a visitor loads before the first screen. */
async function measure() {
  const preview = await startPreview();
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: CHROMIUM_OPTIONS });
  const page = await browser.newPage({ viewport: { width: 412, height: 860 } });
  const scripts: { name: string; bytes: number }[] = [];
  page.on('response', async (response) => {
    const { pathname } = new URL(response.url());
    if (!pathname.endsWith('.js') && !pathname.endsWith('.wasm')) return;
    scripts.push({
      name: pathname.split('/').pop()!,
      bytes: gzipSync(await response.body()).length,
    });
  });
  await page.goto(preview.app, { waitUntil: 'networkidle' });
  await browser.close();
  await preview.stop();

  const total = scripts.reduce((sum, { bytes }) => sum + bytes, 0);
  console.log(`JavaScript before the first screen: ${Math.round(total / 1024)} KB gzipped`);
  for (const { name, bytes } of scripts.sort((a, b) => b.bytes - a.bytes).slice(0, 8)) {
    console.log(`  ${String(Math.round(bytes / 1024)).padStart(5)} KB  ${name}`);
  }
  if (scripts.some(({ name }) => name.endsWith('.wasm'))) {
    throw new Error('The drawing library is loaded at the start.');
  }
}

measure().catch(fail);
