import { Editor } from './support/editor';
import type { Point } from './support/hands';
import { difference, drawing, fileOf, look, QUARTERS } from './support/photo-files';
import { openForm } from './support/selling';
import { expect, test } from './support/test';

const quarters = () => fileOf(drawing(1200, 900, QUARTERS));
const black = () => fileOf(drawing(1200, 900, '<path d="M0 0h100v100H0z"/>'));

let editor: Editor;
let crashes: string[] = [];

test.beforeEach(async ({ page, preview }) => {
  editor = new Editor(page);
  crashes = [];
  page.on('pageerror', ({ message }) => crashes.push(message));
  await openForm(page, preview);
});

test.afterEach(() => expect(crashes).toEqual([]));

const boxOf = async (id: string) => (await editor.page.getByTestId(id).boundingBox())!;
const frameWidth = async () => Math.round((await boxOf('image-cropper-frame')).width);
const photoWidth = async () => Math.round((await boxOf('image-cropper-photo')).width);

/** The first tap on a text only selects it, and a busy machine may stretch one into a press. */
async function tapToType(point: Point) {
  const sheet = editor.control('text-composer');
  while (!(await sheet.isVisible())) {
    await editor.page.mouse.click(...point);
    await editor.settled();
  }
}

test.describe('with mouse and keyboard', () => {
  test.use({ viewport: { width: 1280, height: 800 } });

  test('a long session is undone and redone picture by picture, and saved as it is seen', async ({
    page,
  }) => {
    await editor.open(await quarters());
    const pictures: Buffer[] = [];
    /** One undo step, and the photo after it. */
    async function step(tool: string, work: (at: (x: number, y: number) => Point) => unknown) {
      await editor.choose(tool);
      await work((await editor.photoArea()).at);
      await editor.confirm();
      pictures.push(await editor.stage());
    }
    pictures.push(await editor.stage());

    await step('brush', (at) => editor.drag(at(0.1, 0.1), at(0.4, 0.8), at(0.6, 0.2)));
    await step('text', async () => {
      await editor.control('text-input').fill('Ñandú 🔥');
      await editor.press('text-style-outline', 'swatch-FFD400');
      await expect(editor.control('text-input')).toBeFocused();
    });
    await step('text', (at) => editor.drag(at(0.5, 0.5), at(0.5, 0.2)));
    await step('sticker', () => editor.press('sticker-badge:vendido'));
    await step('sticker', (at) => editor.drag(at(0.5, 0.5), at(0.3, 0.7)));
    await step('sticker', async (at) => {
      await page.mouse.click(...at(0.3, 0.7));
      await page.mouse.wheel(0, -200);
      await page.keyboard.down('Shift');
      await page.mouse.wheel(0, 300);
      await page.keyboard.up('Shift');
    });
    await step('mosaic', (at) => editor.drag(at(0.45, 0.9), at(0.55, 0.45), at(0.9, 0.5)));
    await step('sticker', () => editor.press('sticker-emoji:🎁'));
    await step('sticker', async (at) => {
      await page.mouse.click(...at(0.5, 0.5));
      await page.keyboard.press('Delete');
    });
    await tapToType((await editor.photoArea()).at(0.7, 0.8));
    await editor.control('text-input').fill('Latón');
    await page.keyboard.press('Enter');
    await editor.settled();
    pictures.push(await editor.stage());
    await step('crop', async (at) => {
      await editor.drag(at(0, 0), at(0.1, 0.1));
      await editor.press('option-wide');
      await editor.drag(at(1, 1), at(0.9, 0.9));
    });
    await step('brush', (at) => editor.drag(at(0.9, 0.1), at(0.7, 0.4)));

    for (const [index, picture] of pictures.entries()) {
      if (index > 0) expect(picture.equals(pictures[index - 1]!), `step ${index}`).toBe(false);
    }
    const walk = [
      ...pictures
        .slice(0, -1)
        .reverse()
        .map((picture) => ['Control+z', picture] as const),
      ...pictures.slice(1).map((picture) => ['Control+Shift+z', picture] as const),
    ];
    for (const [index, [keys, picture]] of walk.entries()) {
      await page.keyboard.press(keys);
      await editor.settled();
      expect((await editor.stage()).equals(picture), `move ${index}`).toBe(true);
    }

    const seen = await editor.picture();
    await editor.done();
    expect(await difference(await editor.result(), seen)).toBeLessThan(0.003);
    const saved = await editor.result();
    await editor.reopen();
    await editor.done();
    expect((await editor.result()).equals(saved)).toBe(true);
  });

  test('the crop follows wheel and arrow keys, and new layers land in what is left', async ({
    page,
  }) => {
    await editor.open(await quarters());
    await editor.choose('crop');
    const whole = await frameWidth();
    await page.getByTestId('image-cropper-handle-e').press('ArrowLeft');
    await expect.poll(frameWidth).toBe(whole - 8);
    await editor.control('slider').press('ArrowRight');
    await expect(editor.control('straighten-value')).toHaveText('2°');
    const rail = await boxOf('media-editor-slider');
    await editor.drag([rail.x + 300, rail.y + 10], [rail.x + 300 - 18 * 5.5, rail.y + 10]);
    await expect(editor.control('straighten-value')).toHaveText('20°');
    await page.mouse.move(...(await editor.photoArea()).at(0.02, 0.98));
    await page.mouse.wheel(0, -2000);
    await expect.poll(async () => Math.round((await photoWidth()) / whole)).toBe(6);
    await editor.confirm();
    await editor.choose('sticker');
    await editor.press('sticker-badge:arrow');
    await editor.confirm();
    await editor.done();
    const { color } = await look(await editor.result());
    expect([color(0.5, 0.5), color(0.05, 0.95)]).toEqual(['red', 'blue']);
  });

  test('a text of two lines keeps its words apart in the text tool', async ({ page }) => {
    await editor.open(await quarters());
    await editor.choose('text');
    await editor.control('text-input').fill('Hola');
    await editor.confirm();
    const { at } = await editor.photoArea();
    await tapToType(at(0.5, 0.5));
    await editor.control('text-input').fill('Como\nnuevo');
    await page.keyboard.press('Enter');
    await editor.choose('text');
    await page.mouse.click(...(await editor.photoArea()).at(0.5, 0.5));
    await expect(editor.control('text-input')).toHaveValue('Como nuevo');
  });

  test('going back leaves the typing, then the tool, then the editor', async ({ page }) => {
    await editor.form.submit.waitFor();
    await page.evaluate(() => history.pushState(history.state, ''));
    const placeInHistory = () => page.evaluate('navigation.currentEntry.index');
    const place = await placeInHistory();
    const photo = await quarters();
    await editor.open(photo);
    await editor.choose('text');
    await editor.control('text-input').fill('Hola');
    await editor.confirm();
    await editor.choose('sticker');
    const { at } = await editor.photoArea();
    await tapToType(at(0.5, 0.5));
    await expect(editor.control('text-input')).toHaveValue('Hola');
    await expect(editor.control('text-input')).toBeFocused();
    await page.keyboard.type(' y adiós ');
    await page.keyboard.press('Enter');
    await expect(editor.control('text-composer')).toBeHidden();
    await tapToType(at(0.5, 0.5));
    await expect(editor.control('text-input')).toHaveValue('Hola y adiós');

    await page.keyboard.press('Escape');
    await expect(editor.control('text-composer')).toBeHidden();
    await expect(editor.control('tool-confirm')).toBeVisible();
    await page.evaluate(() => history.back());
    await expect(editor.control('tool-crop')).toBeVisible();
    expect(await placeInHistory()).toBe(place);
    await page.keyboard.press('Escape');
    expect((await editor.result()).equals(photo.buffer)).toBe(true);
  });
});

test.describe('with fingers', () => {
  test.use({ hasTouch: true, viewport: { width: 360, height: 740 } });

  /** Two fingers opposite each other, brought to another distance and angle. */
  async function twist([x, y]: Point, from: number, to: number, degrees: number, start = 0) {
    const pair = (radius: number, angle: number): Point[] =>
      [1, -1].map((side) => [
        x + side * radius * Math.cos(((start + angle) * Math.PI) / 180),
        y + side * radius * Math.sin(((start + angle) * Math.PI) / 180),
      ]);
    const fingers = await editor.touch(...pair(from, 0));
    for (let part = 1; part <= 30; part += 1) {
      await fingers.move(pair(from + ((to - from) * part) / 30, (degrees * part) / 30), 1);
    }
    return fingers;
  }

  test('a sticker is pinched and turned at once, or only turned, in one step each', async () => {
    await editor.open(await black());
    await editor.choose('sticker');
    await editor.press('sticker-badge:arrow');
    const { at } = await editor.photoArea();
    const colors = async () => {
      await editor.settled();
      const { color } = await look(await editor.picture());
      return [color(0.56, 0.5), color(0.5, 0.63), color(0.35, 0.5)].join(' ');
    };
    expect(await colors()).toBe('red black black');

    // From above and below: beside the sticker, a finger would be drawn to its delete button.
    await (await twist(at(0.5, 0.5), 50, 140, 95, 90)).lift();
    expect(await colors()).toMatch(/ red black$/);
    await (await twist(at(0.5, 0.5), 100, 100, 95)).lift();
    expect(await colors()).toMatch(/ red$/);
    await editor.press('undo');
    expect(await colors()).toMatch(/ red black$/);
    await editor.press('undo');
    expect(await colors()).toBe('red black black');
  });

  test('a new sticker is dragged away from the middle after its tool has closed', async () => {
    await editor.open(await black());
    await editor.choose('sticker');
    await editor.press('sticker-badge:arrow');
    await editor.confirm();
    const { at } = await editor.photoArea();
    const finger = await editor.touch(at(0.5, 0.5));
    await finger.move([at(0.5, 0.2)]);
    await finger.lift();
    await editor.settled();
    const { color } = await look(await editor.picture());
    expect([color(0.5, 0.2), color(0.5, 0.5)]).toEqual(['red', 'black']);
    await editor.press('tag-add');
    await expect(editor.control('text-composer')).toBeVisible();
  });

  const turns: [device: string, upright: Point, ...turned: Point[]][] = [
    // Its keyboard is up, and then closes.
    ['a phone', [360, 740], [740, 180], [740, 360]],
    // Upright or not, the editor is as wide.
    ['a tablet', [820, 1180], [1180, 820]],
  ];
  for (const [device, upright, ...turned] of turns) {
    test(`the photo fits ${device} that is turned while its text is typed`, async ({ page }) => {
      const turn = ([width, height]: Point) => page.setViewportSize({ width, height });
      await turn(upright);
      await editor.open(await quarters());
      await editor.choose('text');
      await editor.control('text-input').fill('Hola');
      for (const size of turned) {
        await turn(size);
        await expect(editor.canvas).toBeInViewport({ ratio: 1 });
      }
      await expect.poll(async () => (await editor.photoArea()).clip.height).toBeGreaterThan(220);
    });
  }

  test('on its side a phone leaves room for the photo in every tool', async ({ page }) => {
    await editor.open(await quarters());
    await page.setViewportSize({ width: 740, height: 360 });
    for (const tool of ['crop', 'text', 'sticker', 'mosaic', 'brush']) {
      await editor.choose(tool);
      expect((await editor.photoArea()).clip.height, tool).toBeGreaterThan(220);
      await expect(editor.control('tool-confirm')).toBeInViewport({ ratio: 1 });
      await editor.choose('cancel');
    }
  });

  test('a profile photo is pinched, moved and turned under its round frame', async ({ page }) => {
    await page.goto('/account/edit-profile');
    await page.getByTestId('edit-profile-photo').click();
    const chooser = page.waitForEvent('filechooser');
    await page.getByText('Seleccionar de la galería').click();
    await (await chooser).setFiles(await quarters());
    await editor.settled();
    await expect(page.getByTestId(/^image-cropper-handle/)).toHaveCount(4);
    await expect(editor.control('reset')).toBeDisabled();
    await editor.press('rotate');
    const covering = await photoWidth();
    const { at } = await editor.photoArea(1);

    // One finger drags, a second one joins it, and the middle between them travels.
    const fingers = await editor.touch(at(0.3, 0.3));
    await fingers.move([at(0.3, 0.4)]);
    await fingers.add(at(0.4, 0.4));
    await fingers.move([at(0.15, 0.5), at(0.95, 0.5)], 30);
    await fingers.lift();
    await expect.poll(photoWidth).toBeGreaterThan(2.5 * covering);
    for (let push = 0; push < 6; push += 1) {
      const finger = await editor.touch(at(0.2, 0.2));
      await finger.move([at(0.9, 0.9)], 4);
      await finger.lift();
    }
    // The browser takes the first tap after a flick for the wish to stop it.
    await (await editor.touch(at(0.5, 0.5))).lift();
    await editor.settled();
    const { width, height, corners } = await look(await editor.doneWithFile());
    expect(width).toBe(height);
    expect(corners).toBe('blue blue blue blue');
  });

  test('a pinch that begins on a button over the photo leaves the page unzoomed', async ({
    page,
  }) => {
    await editor.open(await quarters());
    const { at } = await editor.photoArea();
    await (await twist(at(0.5, 0.5), 30, 150, 0)).lift();
    await editor.settled();
    expect(await page.evaluate(() => visualViewport!.scale)).toBe(1);
  });

  test('every tool can be left in the middle of a gesture', async ({ page }) => {
    await editor.open(await quarters());
    const untouched = await editor.stage();
    for (const tool of ['brush', 'mosaic', 'sticker', 'crop']) {
      await editor.choose(tool);
      if (tool === 'sticker') await editor.press('sticker-badge:ring');
      const { at } = await editor.photoArea();
      const isTwisted = tool === 'sticker' || tool === 'crop';
      const fingers = isTwisted
        ? await twist(at(0.5, 0.5), 40, 90, 30)
        : await editor.touch(at(0.2, 0.2));
      if (!isTwisted) await fingers.move([at(0.6, 0.6)]);
      await page.keyboard.press('Escape');
      await editor.control('tool-crop').waitFor();
      await fingers.move(isTwisted ? [at(0.9, 0.2), at(0.1, 0.8)] : [at(0.8, 0.3)]);
      await fingers.lift();
      await editor.settled();
      expect((await editor.stage()).equals(untouched), tool).toBe(true);
    }

    await editor.choose('crop');
    await expect.poll(async () => (await photoWidth()) - (await frameWidth())).toBe(0);
    await editor.press('option-square');
    await editor.confirm();
    await editor.done();
    expect(await look(await editor.result())).toMatchObject({ width: 900, height: 900 });
  });

  test('the photo comes back after the browser has taken its graphics away', async () => {
    await editor.open(await quarters());
    const lost = await editor.canvas.evaluateHandle((canvas: HTMLCanvasElement) => {
      canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
      return canvas;
    });
    await lost.asElement().waitForElementState('hidden');
    await editor.settled();
    expect((await look(await editor.picture())).corners).toBe('red green blue yellow');
  });
});
