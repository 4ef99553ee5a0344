import sharp from 'sharp';

import { expect, test } from './support/discreet-test';
import type { Point } from './support/hands';
import { button } from './support/locators';
import { look } from './support/photo-files';
import { hold } from './support/requests';
import { publishPhotos, saveImage, Viewer } from './support/viewer';

const COLORS = ['#f00', '#0f0', '#00f'];

test.describe('with fingers', () => {
  test.use({ hasTouch: true, viewport: { width: 400, height: 800 } });

  let viewer: Viewer;

  test.beforeEach(async ({ page, preview }) => {
    await page.goto((await publishPhotos(preview, COLORS)).address);
    viewer = new Viewer(page);
    await viewer.open();
  });

  async function swipe(from: Point, ...through: Point[]) {
    const finger = await viewer.touch(from);
    for (const point of through) await finger.move([point]);
    await finger.lift();
  }

  async function pinch([x, y]: Point, from: number, to: number) {
    const pair = (reach: number): Point[] => [
      [x, y - reach],
      [x, y + reach],
    ];
    const fingers = await viewer.touch(...pair(from));
    await fingers.move(pair(to), 24);
    return fingers;
  }

  const shownColor = async () => (await look(await viewer.page.screenshot())).color(0.5, 0.5);

  test('a visitor swipes through the photos, no farther than the first, and drags one away', async () => {
    await swipe([60, 400], [360, 400]);
    await viewer.expectAtRest('1 de 3');
    await swipe([360, 400], [60, 400]);
    await viewer.expectAtRest('2 de 3');
    await expect.poll(shownColor).toBe('green');

    const finger = await viewer.touch([200, 300]);
    await finger.move([[200, 750]]);
    await expect(viewer.page.getByTestId('image-viewer-backdrop')).toHaveCSS('opacity', '0.15');
    expect((await viewer.place()).scale).toBe(0.85);
    await finger.move([[200, 360]]);
    await finger.lift();
    await viewer.expectAtRest('2 de 3');

    await swipe([200, 600], [200, 300]);
    await expect(viewer.root).toBeHidden();
  });

  test('a pinch settles within the limits, and a zoomed photo pulls in the next one', async () => {
    const tooFar = await pinch([200, 400], 20, 380);
    expect((await viewer.place()).scale).toBe(6.25);
    await tooFar.lift();
    await expect.poll(() => viewer.place()).toMatchObject({ scale: 5 });
    await (await pinch([100, 400], 380, 15)).lift();
    await viewer.expectAtRest('1 de 3');

    await (await pinch([390, 400], 60, 180)).lift();
    const { scale, x } = await viewer.place();
    expect(scale).toBeGreaterThan(2);
    // What lay under the fingers has stayed there.
    expect(Math.abs(x + 190 * (scale - 1))).toBeLessThan(15);
    await swipe([380, 400], [40, 400]);
    await viewer.expectAtRest('2 de 3');
  });

  test('a double tap zooms, turning the window keeps the photo in it, and a tap closes', async ({
    page,
  }) => {
    await viewer.tap([300, 450], 2);
    await expect.poll(() => viewer.place()).toEqual({ scale: 2.5, x: -150, y: 0 });
    await swipe([390, 400], [230, 400]);
    await page.setViewportSize({ width: 800, height: 400 });
    // Fitted anew, the photo is 533 wide and has 267 to spare on each side.
    await expect.poll(async () => Math.abs((await viewer.place()).x)).toBeLessThan(268);
    await viewer.tap([400, 200], 2);
    await expect.poll(() => viewer.place()).toEqual({ scale: 1, x: 0, y: 0 });
    await viewer.tap([400, 200]);
    await expect(viewer.root).toBeHidden();
  });
});

test.describe('with mouse and keys', () => {
  test.use({ viewport: { width: 1280, height: 800 } });

  test('arrows, wheel and keys work the viewer, also past a photo that fails', async ({
    page,
    preview,
  }) => {
    const { address } = await publishPhotos(preview, ['#f00', null, '#00f']);
    await page.goto(address);
    const viewer = new Viewer(page);
    await viewer.open();
    await expect(viewer.root.getByLabel('Imagen anterior')).toBeDisabled();
    await viewer.root.getByLabel('Imagen siguiente').click();
    await viewer.expectAtRest('2 de 3');
    await expect(page.getByTestId('image-viewer-failed')).toBeInViewport();
    await button(page, 'Guardar imagen').click();
    await expect(page.getByText('No se pudo guardar la imagen.')).toBeVisible();

    await page.keyboard.press('ArrowRight');
    await viewer.expectAtRest('3 de 3');
    await expect(viewer.root.getByLabel('Imagen siguiente')).toBeDisabled();
    // One click too many on the arrow is no click on the photo.
    await page.mouse.click(1243, 400);
    await page.mouse.move(740, 500);
    await page.mouse.wheel(0, -400);
    await expect.poll(() => viewer.place()).toEqual({ scale: 2, x: -100, y: -100 });
    await page.keyboard.press('0');
    await viewer.expectAtRest('3 de 3');
    await page.keyboard.press('+');
    await expect.poll(() => viewer.place()).toEqual({ scale: 1.4, x: 0, y: 0 });
    await page.keyboard.press('ArrowLeft');
    await viewer.expectAtRest('2 de 3');
    await viewer.drag([300, 400], [1000, 400]);
    await viewer.expectAtRest('1 de 3');

    await page.keyboard.press('Escape');
    await expect(viewer.root).toBeHidden();
    await expect(page).toHaveURL(address);
  });
});

test('photos that their seller has replaced give way to the new ones, below an open viewer too', async ({
  page,
  preview,
}) => {
  const { address, id } = await publishPhotos(preview, ['#f00', '#0f0', null, '#00f']);
  await page.setViewportSize({ width: 1280, height: 800 });
  const release = await hold(page, new RegExp(`${id}(/|%2F)`));
  await page.goto(address);
  const viewer = new Viewer(page);
  await viewer.open();
  await page.keyboard.press('ArrowRight');
  await viewer.expectAtRest('2 de 4');

  // A save writes all rows anew.
  await preview.sql(
    `with gone as (delete from listing_photos where listing_id = $1 returning *)
     insert into listing_photos (listing_id, storage_path, width, height, sort_order)
     select listing_id, storage_path, width, height, sort_order from gone where sort_order in (1, 3)`,
    id,
  );
  release();
  await viewer.expectAtRest('1 de 2');
  await expect
    .poll(async () => (await look(await page.screenshot())).color(0.5, 0.5))
    .toBe('green');
});

test('going back closes only the viewer', async ({ page, preview }) => {
  const { address, sellerId } = await publishPhotos(preview, COLORS);
  await page.goto(`/user/${sellerId}`);
  await page.getByText('Silla de pino').click();
  const viewer = new Viewer(page);
  await viewer.open();
  await page.evaluate(() => history.back());
  await expect(viewer.root).toBeHidden();
  await expect(page).toHaveURL(address);
});

test('a saved photo has the watermark, a shared one has not, and only saving loads the engine', async ({
  page,
  context,
  preview,
}) => {
  const { address, photos } = await publishPhotos(preview, ['#000']);
  await page.goto(address);
  await new Viewer(page).open();
  const share = button(page, 'Compartir imagen');
  await page.evaluate(() => Object.assign(navigator, { canShare: undefined }));
  await share.click();
  await expect(page.getByRole('alert')).toContainText('No se pueden compartir archivos');

  const shared = await page.evaluateHandle(() => {
    const files: File[] = [];
    Object.assign(navigator, {
      canShare: () => true,
      share: async (data: ShareData) => void files.push(...data.files!),
    });
    return files;
  });
  await share.click();
  await expect
    .poll(() => shared.evaluate((files) => files.map(({ name, type, size }) => [name, type, size])))
    .toEqual([
      [expect.stringMatching(/^brivola-listing-.+\.jpg$/), 'image/jpeg', photos[0]!.length],
    ]);
  expect(await page.evaluate(() => 'CanvasKit' in globalThis)).toBe(false);

  await context.setOffline(true);
  await button(page, 'Guardar imagen').click();
  await expect(page.getByText('No se pudo guardar la imagen.')).toBeVisible();
  await context.setOffline(false);
  const { name, file } = await saveImage(page);
  await expect(page.getByText('La imagen se guardó')).toBeVisible();
  expect(name).toMatch(/^\d{13}-brivola-listing-.+\.jpg$/);
  const brightest = async (left: number, top: number, width: number, height: number) =>
    Math.max(
      ...(await sharp(file).extract({ left, top, width, height }).greyscale().raw().toBuffer()),
    );
  expect(await look(file)).toMatchObject({ width: 1600, height: 1200 });
  expect(await brightest(1330, 1067, 240, 70)).toBeGreaterThan(230);
  expect(await brightest(1450, 1142, 120, 28)).toBeGreaterThan(230);
  expect(await brightest(1100, 960, 500, 90)).toBeLessThan(10);
});
