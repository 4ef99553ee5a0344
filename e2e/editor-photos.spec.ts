import sharp from 'sharp';

import { Editor } from './support/editor';
import { tapTwice } from './support/hands';
import { difference, drawing, fileOf, halfOf, look, QUARTERS } from './support/photo-files';
import { hold } from './support/requests';
import { openForm } from './support/selling';
import { expect, test } from './support/test';

const UPRIGHT = 'red green blue yellow';
const quarters = (width = 400, height = 300) => fileOf(drawing(width, height, QUARTERS));

let editor: Editor;

test.beforeEach(async ({ page, preview }) => {
  editor = new Editor(page);
  await openForm(page, preview);
});

async function addSticker() {
  await editor.choose('sticker');
  await editor.press('sticker-badge:ring');
  await editor.confirm();
}

test('the drawing engine comes when the editor opens, at the second try if need be', async ({
  page,
}) => {
  await editor.form.submit.waitFor();
  const loaded = () =>
    page.evaluate(async () => {
      const files = performance.getEntriesByType('resource').map(({ name }) => name);
      const scripts = files.filter((name) => name.endsWith('.js'));
      const code = await Promise.all(scripts.map(async (name) => (await fetch(name)).text()));
      return {
        engine: files.some((name) => name.endsWith('.wasm')),
        library: code.some((text) => text.includes('MakeImageFromEncoded')),
        editor: code.some((text) => text.includes('media-editor-layer-delete')),
      };
    });
  expect(await loaded()).toEqual({ engine: false, library: false, editor: false });

  await page.route('**/canvaskit.wasm', (route) => route.abort(), { times: 1 });
  await editor.pick(await quarters());
  await expect(page.getByText('No pudimos cargar el editor')).toBeVisible();
  await editor.reopen();
  expect(await loaded()).toEqual({ engine: true, library: true, editor: true });
});

// The corners as the file stores them for each orientation.
const HELD = [
  drawing(400, 300, QUARTERS),
  drawing(400, 300, QUARTERS).flop(),
  drawing(400, 300, QUARTERS).rotate(180),
  drawing(400, 300, QUARTERS).flip(),
  drawing(300, 400, `<g transform="matrix(0 1 1 0 0 0)">${QUARTERS}</g>`),
  drawing(400, 300, QUARTERS).rotate(270),
  drawing(300, 400, `<g transform="matrix(0 -1 -1 0 100 100)">${QUARTERS}</g>`),
  drawing(400, 300, QUARTERS).rotate(90),
];

// A listing holds too few photos for all eight.
for (const orientations of [
  [1, 2, 3, 4],
  [5, 6, 7, 8],
]) {
  test(`photos open and are saved upright, however the camera was held (${orientations})`, async () => {
    const files = await Promise.all(
      orientations.map((orientation) =>
        fileOf(HELD[orientation - 1]!.withMetadata({ orientation })),
      ),
    );
    await editor.open(...files);
    for (const index of files.keys()) {
      if (index > 0) await editor.show(index);
      expect((await look(await editor.picture())).corners).toBe(UPRIGHT);
      await addSticker();
    }
    await editor.done();
    for (const index of files.keys()) {
      const file = await editor.result(index);
      expect(await look(file)).toMatchObject({ width: 400, height: 300, corners: UPRIGHT });
      expect((await sharp(file).metadata()).exif).toBeUndefined();
    }
  });
}

test('a cut-out, a panorama and a single pixel are edited; an untouched photo stays as it is', async () => {
  const cutOut = await fileOf(drawing(400, 300, '<path d="M0 0h50v50H0z" fill="#f00"/>'), 'png');
  const pixel = await fileOf(drawing(1, 1, '<path d="M0 0h100v100H0z" fill="#00f"/>'), 'png');
  const untouched = await quarters();
  await editor.open(cutOut, await quarters(12_000, 2000), pixel, untouched);

  expect((await look(await editor.picture())).corners).toBe('red white white white');
  await addSticker();
  await editor.show(1);
  expect((await look(await editor.picture(6))).corners).toBe(UPRIGHT);
  await addSticker();
  await editor.show(2);
  await editor.choose('crop');
  await editor.press('rotate', 'option-wide');
  await editor.confirm();
  await editor.show(3);
  await editor.choose('crop');
  await editor.confirm();
  await editor.done();

  expect((await look(await editor.result(0))).corners).toBe('red white white white');
  expect(await look(await editor.result(1))).toMatchObject({
    width: 1600,
    height: 267,
    corners: UPRIGHT,
  });
  expect(await look(await editor.result(2))).toMatchObject({
    width: 1,
    height: 1,
    corners: 'blue blue blue blue',
  });
  expect((await editor.result(3)).equals(untouched.buffer)).toBe(true);
});

test('a damaged photo closes the editor only while there is nothing to lose', async ({ page }) => {
  const damaged = halfOf(await quarters());
  await editor.pick(damaged);
  await expect(page.getByText('No pudimos guardar los cambios.')).toBeVisible();
  await editor.closed();
  await editor.form.photos.getByLabel('Limpiar').click();

  const photo = await quarters();
  await editor.open(photo, damaged);
  await addSticker();
  const edited = await editor.picture();
  await editor.press('thumbnail-1');
  await expect(page.getByText('No pudimos abrir esta foto.')).toBeVisible();
  await editor.show(0);
  expect(await difference(await editor.picture(), edited)).toBe(0);
  await tapTwice(page.getByTestId('image-cropper-save'));
  expect((await editor.result()).equals(photo.buffer)).toBe(false);
  await expect(page.getByText('El título debe tener')).toHaveCount(0);
});

test('a save that fails keeps the edits for the next try', async ({ page }) => {
  const photo = await quarters();
  await editor.open(photo);
  await editor.form.uploadsEnd();
  await addSticker();
  await page.evaluate(() => {
    const { createObjectURL } = URL;
    URL.createObjectURL = () => {
      URL.createObjectURL = createObjectURL;
      throw new Error('no room');
    };
  });
  await page.getByTestId('image-cropper-save').click();
  await expect(page.getByText('No pudimos guardar los cambios.')).toBeVisible();
  await editor.done();
  expect((await editor.result()).equals(photo.buffer)).toBe(false);
});

test('a text is in the file even when its font arrives after the save began', async ({ page }) => {
  const deliver = await hold(page, '**/Inter_*');
  const photo = await quarters();
  await editor.open(photo);
  await editor.choose('text');
  await editor.control('text-input').fill('HHHHHHHHHH');
  await editor.confirm();
  const save = page.getByTestId('image-cropper-save');
  await save.click();
  await expect(save).toBeDisabled();
  deliver();
  expect(await difference(await editor.result(), photo.buffer)).toBeGreaterThan(0.003);
});

test('the file keeps nothing of what lay under the mosaic', async () => {
  // Thin strokes, as of letters, between the points from which the cells take their colours.
  const plate = (strokes: number[]) =>
    fileOf(
      drawing(
        1000,
        1000,
        `<path d="M0 0h100v100H0z" fill="#fff"/>${strokes.map((x) => `<path d="M${x} 47h1v6h-1z"/>`).join('')}`,
      ),
      'png',
    );
  await editor.open(await plate([32, 44, 48, 64]), await plate([36, 40, 56, 60]));
  for (const index of [0, 1]) {
    if (index > 0) await editor.show(index);
    await editor.choose('mosaic');
    const { at } = await editor.photoArea(1);
    // There and back again: where a stroke crosses itself it must not open up.
    await editor.drag(at(0.25, 0.5), at(0.75, 0.5), at(0.25, 0.5));
    await editor.confirm();
  }
  await editor.done();
  expect((await editor.result(0)).equals(await editor.result(1))).toBe(true);
});
