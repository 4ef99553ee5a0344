import { execFileSync } from 'node:child_process';

import { chromium, type Browser, type Page } from '@playwright/test';
import type { CanvasKit } from 'canvaskit-wasm';

import { Editor, type PhotoFile } from '../e2e/support/editor';
import { cameraPhoto } from '../e2e/support/photo-files';
import { openForm } from '../e2e/support/selling';

import { CHROMIUM_OPTIONS, chromiumPath } from './chromium';
import { startPreview, type Preview } from './preview';

const PHOTOS_IN_A_ROW = 20;
const MOVES = 120;

const ms = (value: number) => `${Math.round(value)} ms`;
const mb = (bytes: number) => `${Math.round(bytes / 2 ** 20)} MB`;
const print = (label: string, value: string) => console.log(`${label.padEnd(36)}${value}`);
const rank = (values: number[], part: number) =>
  [...values].sort((a, b) => a - b)[Math.floor(part * (values.length - 1))]!;

/** From a click on the button to the frame after the awaited element has come. */
function timeClick(page: Page, button: string, awaited: string) {
  return page
    .getByRole('button', { name: button, exact: true })
    .evaluate(async (element: HTMLElement, selector) => {
      const start = performance.now();
      element.click();
      while (!document.querySelector(selector)) await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      return performance.now() - start;
    }, awaited);
}

// The canvas is given its size when it is first drawn on.
const timeOpening = (page: Page) => timeClick(page, 'Editar foto', 'canvas[width]');

const timeExport = (page: Page) =>
  timeClick(page, 'Listo', 'body:not(:has([data-testid="image-cropper"]))');

/** One decoding and one encoding by the editor's own engine. */
function timeRecoding(page: Page, photo: PhotoFile) {
  return page.evaluate((base64) => {
    const engine = (globalThis as unknown as { CanvasKit: CanvasKit }).CanvasKit;
    const bytes = Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));
    const start = performance.now();
    const image = engine.MakeImageFromEncoded(bytes)!;
    image.encodeToBytes(engine.ImageFormat.JPEG, 85);
    image.delete();
    return performance.now() - start;
  }, photo.buffer.toString('base64'));
}

/** Circles with a finger from the middle of the photo, one move for each frame. */
async function printFrames(label: string, editor: Editor) {
  const { page } = editor;
  const { at } = await editor.photoArea();
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  async function workMs() {
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value;
  }
  const finger = await editor.touch(at(0.5, 0.5));
  const frames = await page.evaluateHandle(() => {
    const watch = { times: [] as number[], isOver: false };
    void (async () => {
      while (!watch.isOver) watch.times.push(await new Promise(requestAnimationFrame));
    })();
    return watch;
  });
  const before = await workMs();
  for (let move = 1; move <= MOVES; move += 1) {
    const reach = (0.4 * move) / MOVES;
    await finger.move([at(0.5 + reach * Math.cos(move / 6), 0.5 + reach * Math.sin(move / 6))], 1);
  }
  const work = ((await workMs()) - before) / MOVES;
  const { times } = await frames.evaluate((watch) => Object.assign(watch, { isOver: true }));
  await finger.lift();
  const gaps = times.slice(1).map((time, index) => time - times[index]!);
  print(
    label,
    `frames ${ms(rank(gaps, 0.5))}, 95 % within ${ms(rank(gaps, 0.95))}; ${work.toFixed(1)} ms of work a move`,
  );
}

async function printMemory(label: string, browser: Browser, page: Page) {
  const session = await page.context().newCDPSession(page);
  // Empties the browser's own cache of pictures shown, which fills whatever the page does.
  await session.send('Memory.simulatePressureNotification', { level: 'critical' });
  await session.send('HeapProfiler.collectGarbage');
  await page.waitForTimeout(2000);
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  const engine = await page.evaluate<number>('CanvasKit.HEAPU8.length');
  const { processInfo } = await (
    await browser.newBrowserCDPSession()
  ).send('SystemInfo.getProcessInfo');
  const ids = processInfo.map(({ id }) => id).join();
  const sizes = execFileSync('ps', ['-o', 'rss=', '-p', ids], { encoding: 'utf8' });
  const all = sizes.split('\n').reduce((sum, line) => sum + 1024 * Number(line), 0);
  print(label, `script ${mb(usedSize)}, engine ${mb(engine)}, whole browser ${mb(all)}`);
}

async function measure(browser: Browser, preview: Preview) {
  const photo = await cameraPhoto(4000, 3000);
  const page = await browser.newPage({
    viewport: { width: 412, height: 860 },
    locale: 'es-MX',
    hasTouch: true,
    baseURL: preview.app,
  });
  const editor = new Editor(page);
  await openForm(page, preview);
  await editor.form.addPhotos(photo);
  await editor.form.uploadsEnd();
  print('Open 4000 × 3000, with the engine', ms(await timeOpening(page)));

  await editor.settled();
  await editor.choose('brush');
  await printFrames('Brush', editor);
  await editor.confirm();
  await editor.choose('mosaic');
  await printFrames('Mosaic', editor);
  await editor.confirm();
  await editor.choose('text');
  await editor.control('text-input').fill('Lámpara de latón');
  await editor.press('text-style-outline', 'text-commit');
  await printFrames('Moving a text', editor);
  await editor.confirm();
  await editor.choose('crop');
  await page.mouse.move(200, 300);
  await page.mouse.wheel(0, -300);
  await printFrames('Moving the photo to crop', editor);
  await editor.choose('cancel');
  await editor.done();

  const openings: number[] = [];
  const exports: number[] = [];
  for (let count = 1; count <= PHOTOS_IN_A_ROW; count += 1) {
    // The form uploads each edit, which is no part of what is measured.
    await editor.form.uploadsEnd();
    openings.push(await timeOpening(page));
    await editor.settled();
    exports.push(await timeExport(page));
    if (count === 1 || count % 10 === 0) await printMemory(`Closed ${count}`, browser, page);
  }
  const recodings: number[] = [];
  for (let count = 0; count < 5; count += 1) recodings.push(await timeRecoding(page, photo));
  const exported = rank(exports, 0.5);
  const recoded = rank(recodings, 0.5);
  print('Open 4000 × 3000', ms(rank(openings, 0.5)));
  print('Export', ms(exported));
  print('Decode and encode once', ms(recoded));
  print('Export ÷ decode and encode', (exported / recoded).toFixed(2));
}

/** Prints how fast the photo editor is in the production web build, and what memory it keeps. */
async function bench() {
  const preview = await startPreview();
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: CHROMIUM_OPTIONS });
  try {
    await measure(browser, preview);
  } finally {
    await browser.close();
    await preview.stop();
  }
}

bench().catch((error: Error) => {
  console.error(error.message);
  process.exit(1);
});
