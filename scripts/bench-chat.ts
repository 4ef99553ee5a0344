import { parseArgs } from 'node:util';

import { chromium, type Page } from '@playwright/test';

import { addHistory } from '../e2e/support/chat';
import { arrangeTrade, createParty } from '../e2e/support/deal-calls';
import { logIn } from '../e2e/support/people';

import { CHROMIUM_OPTIONS, chromiumPath } from './chromium';
import { startPreview } from './preview';
import { fail } from './processes';

const SHORT = 50;
const LONG = 5000;
const MAX_RATIO = 1.3;

/** From the tap on a chat that hasn't been read yet to the frame that shows its newest message. */
async function openingMs(page: Page, count: number) {
  await page.goto('/chats', { waitUntil: 'networkidle' });
  const row = page.getByRole('button').filter({ hasText: `Con ${count} mensajes` });
  return row.evaluate(async (button: HTMLElement, newest) => {
    const start = performance.now();
    button.click();
    for (let isShown = false; !isShown;) {
      await new Promise(requestAnimationFrame);
      isShown = Array.from(document.querySelectorAll('[data-testid="message-text"]')).some(
        (text) =>
          text.textContent.startsWith(newest) &&
          text.checkVisibility({ opacityProperty: true }) &&
          text.getBoundingClientRect().top > 0 &&
          text.getBoundingClientRect().bottom < innerHeight,
      );
    }
    return performance.now() - start;
  }, `Mensaje ${count}`);
}

const median = (times: number[]) => times.toSorted((a, b) => a - b)[times.length >> 1]!;

/** Opens a short and a long thread in turns, in the production build on a slowed-down processor. */
async function measure() {
  const { values } = parseArgs({
    options: {
      rounds: { type: 'string', default: '9' },
      slowdown: { type: 'string', default: '4' },
    },
  });
  const preview = await startPreview();
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: CHROMIUM_OPTIONS });
  try {
    const buyer = await createParty(preview, 'Bruno Cano');
    const times = new Map([SHORT, LONG].map((count) => [count, [] as number[]]));
    for (const count of times.keys()) {
      const seller = await createParty(preview, `Con ${count} mensajes`);
      const { conversationId } = await arrangeTrade(preview, { buyer, seller });
      await addHistory(preview, conversationId, count);
    }

    const page = await browser.newPage({
      baseURL: preview.app,
      viewport: { width: 412, height: 860 },
      locale: 'es-MX',
    });
    await logIn(page, buyer);
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: Number(values.slowdown) });
    // Fetches the thread's code.
    await openingMs(page, SHORT);
    for (let round = 0; round < Number(values.rounds); round++) {
      for (const [count, taken] of times) taken.push(await openingMs(page, count));
    }

    console.log(`Median of ${values.rounds} openings, processor ${values.slowdown} times slower`);
    for (const [count, taken] of times) {
      console.log(`${String(count).padStart(6)} messages: ${Math.round(median(taken))} ms`);
    }
    const ratio = median(times.get(LONG)!) / median(times.get(SHORT)!);
    console.log(`The long thread takes ${ratio.toFixed(2)} times as long (at most ${MAX_RATIO}).`);
    if (ratio > MAX_RATIO) process.exitCode = 1;
  } finally {
    await browser.close();
    await preview.stop();
  }
}

measure().catch(fail);
