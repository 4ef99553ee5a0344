import { parseArgs } from 'node:util';

import { chromium, type CDPSession, type Page } from '@playwright/test';

import { storeCovers } from '../e2e/support/feed-covers';
import { publishListings, type Offer } from '../e2e/support/feed-listings';
import { grid } from '../e2e/support/feed-page';

import { CHROMIUM_OPTIONS, chromiumPath } from './chromium';
import { startPreview } from './preview';

/** A frame and a half at 60 a second. */
const LATE_MS = 25;
const STRETCHES = 8;

const COVERS: Offer['cover'][] = [
  [600, 800],
  [640, 640],
  [800, 600],
  [640, 720],
  [450, 900],
];

const offer = (index: number): Offer => ({
  title: `Cosa ${index + 1}${index % 3 ? '' : ' en muy buen estado, casi sin uso'}`,
  priceMxn: 50 * (1 + (index % 97)),
  originalPriceMxn: index % 4 ? undefined : 6000,
  cover: COVERS[(index * 7 + (index >> 3)) % COVERS.length],
});

/** Scrolls by the clock until this many more cards have passed, and notes where cards came too late. */
const scrollPast = (page: Page, cards: number, speed: number) =>
  grid(page).evaluate(
    async (list, [count, pixelsPerSecond]) => {
      const before = new Set<string>();
      const seen = new Set<string>();
      const frames: number[] = [];
      let mounted = 0;
      const gaps: boolean[] = [];
      let stuckMs = 0;
      let offset = list.scrollTop;
      let last = await new Promise(requestAnimationFrame);
      while (seen.size < count && stuckMs < 3000) {
        const now = await new Promise(requestAnimationFrame);
        const elapsedMs = now - last;
        last = now;
        frames.push(elapsedMs);
        const end = list.scrollHeight - list.clientHeight;
        stuckMs = offset >= end ? stuckMs + elapsedMs : 0;
        offset = Math.min(end, offset + (pixelsPerSecond * elapsedMs) / 1000);
        list.scrollTop = offset;
        if (frames.length % 4 !== 1) continue;
        const shown = Array.from(list.querySelectorAll('button[aria-label^="Cosa"]'));
        mounted = Math.max(mounted, shown.length);
        const reaching = shown.filter(
          (each) => each.getBoundingClientRect().bottom > innerHeight - 16,
        );
        gaps.push(reaching.length < 2);
        for (const each of shown) {
          const title = each.getAttribute('aria-label')!;
          if (frames.length === 1) before.add(title);
          else if (!before.has(title)) seen.add(title);
        }
      }
      return { frames, gaps, mounted, offset, passed: seen.size };
    },
    [cards, speed] as const,
  );

async function heapMb(devtools: CDPSession) {
  await devtools.send('HeapProfiler.collectGarbage');
  return (await devtools.send('Runtime.getHeapUsage')).usedSize / 2 ** 20;
}

const share = (cases: boolean[]) =>
  `${((100 * cases.filter(Boolean).length) / cases.length).toFixed(1)} %`;

const lateShare = (frames: number[]) => share(frames.map((ms) => ms > LATE_MS));

const printRow = (...cells: (string | number)[]) =>
  console.log(cells.map((cell) => String(cell).padStart(13)).join(''));

/** Scrolls the home feed of the production build on a slowed-down processor. */
async function measure() {
  const { values } = parseArgs({
    options: {
      listings: { type: 'string', default: '2000' },
      slowdown: { type: 'string', default: '4' },
      speed: { type: 'string', default: '1500' },
    },
  });
  const count = Number(values.listings);
  const preview = await startPreview();
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: CHROMIUM_OPTIONS });
  try {
    console.log('Publishing listings…');
    // Some more, so that the run ends before the feed does.
    const offers = Array.from({ length: count + 100 }, (_, index) => offer(index));
    await storeCovers(preview.backend, await publishListings(preview.backend, offers));

    const page = await browser.newPage({ viewport: { width: 412, height: 860 }, locale: 'es-MX' });
    const devtools = await page.context().newCDPSession(page);
    await page.goto(preview.app, { waitUntil: 'networkidle' });
    await grid(page).getByText('Cosa').first().waitFor();
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: Number(values.slowdown) });

    console.log(`${values.speed} px a second, processor ${values.slowdown} times slower`);
    printRow('cards', 'distance px', 'late frames', 'worst ms', 'unfilled', 'mounted', 'heap MB');
    printRow(0, 0, '', '', '', '', (await heapMb(devtools)).toFixed(1));
    const frames: number[] = [];
    let passed = 0;
    for (let stretch = 1; stretch <= STRETCHES; stretch++) {
      const cards = (count * stretch) / STRETCHES - passed;
      const run = await scrollPast(page, cards, Number(values.speed));
      frames.push(...run.frames);
      passed += run.passed;
      printRow(
        passed,
        Math.round(run.offset),
        lateShare(run.frames),
        Math.round(Math.max(...run.frames)),
        share(run.gaps),
        run.mounted,
        (await heapMb(devtools)).toFixed(1),
      );
    }
    console.log(`Frames later than ${LATE_MS} ms: ${lateShare(frames)} of ${frames.length}`);
  } finally {
    await browser.close();
    await preview.stop();
  }
}

measure().catch((error: Error) => {
  console.error(error.message);
  process.exit(1);
});
