import { Skia, type SkImage } from '@shopify/react-native-skia';

import { EditorError } from '@/drawing/editor-error';
import { encodeImage, renderPicture } from '@/drawing/render';
import { interFonts, photoOf, pixelsOf } from '@/drawing/testing/pictures';
import { loadHeadlessSkia } from '@/drawing/testing/skia';

import { rotatePoint } from '../scene/geometry';
import {
  addLayer,
  createScene,
  setStraighten,
  type EditorScene,
  type SceneLayer,
  type StickerLayer,
  type StrokeLayer,
  type TextLayer,
} from '../scene/scene';
import { estimateTagText } from '../scene/tags';
import { rotateScene } from '../scene/turning';
import type { DrawContext } from './draw-context';
import { layerToPicture, sceneToPicture } from './draw-scene';
import { buildMosaics } from './photo';
import { stickerSize } from './stickers';
import { hidesEverything } from './strokes';
import { measureTagTextWithFonts } from './tags';
import { colorWithOpacity, measureText } from './text';

jest.mock('@shopify/react-native-skia', () =>
  jest.requireActual('@/drawing/testing/skia').headlessSkia(),
);

beforeAll(loadHeadlessSkia);

const RED = '255,0,0,255';
const GREEN = '0,255,0,255';
const BLUE = '0,0,255,255';
const WHITE = '255,255,255,255';
const size = { width: 80, height: 40 };

/** Red left, blue right, green in the upper left corner. */
const photo = () =>
  photoOf(size, [
    ['#FF0000', 0, 0, 40, 40],
    ['#0000FF', 40, 0, 40, 40],
    ['#00FF00', 0, 0, 10, 10],
  ]);

function draw(scene: EditorScene, context: Partial<DrawContext> = {}) {
  const picture = sceneToPicture(scene, { photo: photo(), fonts: null, ...context });
  const turned = scene.rotation % 2 === 1;
  const { width, height } = scene.source;
  return pixelsOf(
    renderPicture(picture, turned ? { width: height, height: width } : { width, height }),
  );
}

const text: TextLayer = {
  kind: 'text',
  id: 'text-a',
  text: 'HHH',
  x: 40,
  y: 20,
  size: 20,
  rotation: 0,
  color: '#FFFFFF',
  align: 'center',
  weight: 700,
  pill: false,
};

describe('photo', () => {
  it.each([
    [0, [5, 5]],
    [1, [35, 5]],
    [2, [75, 35]],
    [3, [5, 75]],
  ] as const)('after %s quarter turns its corner lies at %j', (turns, [x, y]) => {
    const pixel = draw(rotateScene(createScene(size), turns));
    expect(pixel(x, y)).toBe(GREEN);
  });

  it('shows paper through a transparent photo', () => {
    const cutOut = photoOf(size, [['#FF0000', 0, 0, 40, 40]]);
    const pixel = draw(createScene(size), { photo: cutOut });
    expect(pixel(60, 20)).toBe(WHITE);
    expect(pixel(20, 20)).toBe(RED);
  });

  it('leaves no empty corner when it is straightened', () => {
    const pixel = draw(setStraighten(createScene(size), 30));
    for (const [x, y] of [
      [0, 0],
      [79, 0],
      [0, 39],
      [79, 39],
    ] as const) {
      expect(pixel(x, y)).toMatch(/,255$/);
    }
  });
});

describe('strokes', () => {
  const mosaic: StrokeLayer = {
    kind: 'stroke',
    id: 'mosaic-a',
    effect: 'mosaic',
    points: [40, 20],
    width: 24,
    block: 20,
  };

  it('one point of ink is a dot of the stroke width', () => {
    const dot: StrokeLayer = {
      kind: 'stroke',
      id: 'ink-a',
      effect: 'ink',
      points: [20, 20, 7],
      width: 10,
    };
    const pixel = draw(addLayer(createScene(size), dot));
    expect([pixel(20, 20), pixel(17, 20), pixel(20, 23), pixel(27, 20)]).toEqual([
      WHITE,
      WHITE,
      WHITE,
      RED,
    ]);
  });

  it('keeps no detail inside a cell of the mosaic', () => {
    const bars = photoOf(size, [
      ['#FFFFFF', 0, 0, 80, 40],
      ['#000000', 42, 12, 2, 16],
      ['#000000', 46, 12, 2, 16],
    ]);
    const cell = [41, 43, 45, 47];
    const colors = (scene: EditorScene) => {
      const pixel = draw(scene, { photo: bars, mosaics: buildMosaics(bars, [20]) });
      return new Set(cell.map((x) => pixel(x, 18))).size;
    };
    expect(colors(createScene(size))).toBe(2);
    expect(colors(addLayer(createScene(size), mosaic))).toBe(1);
  });

  it.each([1, 2, 3])('a mosaic stays on its part of the photo after %s turns', (turns) => {
    const scene = addLayer(createScene(size), { ...mosaic, block: 7 });
    const context = { mosaics: buildMosaics(photo(), [7]) };
    const level = draw(scene, context);
    const turned = draw(rotateScene(scene, turns), context);
    for (const [x, y] of [
      [32.5, 14.5],
      [38.5, 20.5],
      [44.5, 26.5],
      [60.5, 5.5],
    ] as const) {
      const there = rotatePoint({ x, y }, size, turns);
      expect(turned(there.x, there.y)).toBe(level(x, y));
    }
  });

  it('hides even what lies on a transparent ground', () => {
    const word = photoOf(size, [['#000000', 44, 12, 2, 16]]);
    const pixel = draw(addLayer(createScene(size), mosaic), {
      photo: word,
      mosaics: buildMosaics(word, [20]),
    });
    expect(pixel(44, 20)).toBe(WHITE);
  });

  it('knows when something could not be hidden', () => {
    const scene = addLayer(createScene(size), mosaic);
    const context = { photo: photo(), fonts: null };
    expect(hidesEverything(scene, context)).toBe(false);
    expect(hidesEverything(scene, { ...context, mosaics: buildMosaics(photo(), [20]) })).toBe(true);
  });

  it('builds one copy for each size of cells', () => {
    const mosaics = buildMosaics(photo(), [0.5, 12, 12]);
    expect([...mosaics.keys()]).toEqual([12]);
    expect([mosaics.get(12)!.width(), mosaics.get(12)!.height()]).toEqual([7, 3]);
  });
});

describe('texts and tags', () => {
  it('wait for the fonts', () => {
    const tag: SceneLayer = {
      kind: 'tag',
      id: 'tag-a',
      text: 'Lamp',
      x: 40,
      y: 20,
      size: 10,
      rotation: 0,
    };
    const scene = addLayer(addLayer(createScene(size), text), tag);
    const plain = draw(createScene(size));
    const without = draw(scene);
    const withFonts = draw(scene, { fonts: interFonts() });
    const row = Array.from({ length: 80 }, (_, x) => x);
    expect(row.every((x) => without(x, 20) === plain(x, 20))).toBe(true);
    expect(row.some((x) => withFonts(x, 20) !== plain(x, 20))).toBe(true);
    expect(measureText(text, null, size)).toEqual({ width: 80, height: 20 });
    expect(measureTagTextWithFonts(null)).toBe(estimateTagText);
  });

  it('an empty solid text still shows its pill', () => {
    const solid: TextLayer = { ...text, text: '', style: 'solid', pill: true };
    const pixel = draw(addLayer(createScene(size), solid), { fonts: interFonts() });
    expect(pixel(40, 20)).not.toBe(BLUE);
    expect(pixel(75, 20)).toBe(BLUE);
  });

  it('lie under the straightened photo as the scene alone does', () => {
    const fonts = interFonts();
    const scene = setStraighten(addLayer(createScene(size), text), 20);
    const whole = draw(scene, { fonts });
    const picture = layerToPicture(scene, text, { photo: photo(), fonts });
    const alone = pixelsOf(renderPicture(picture, size));
    const places = Array.from({ length: 3200 }, (_, i) => [i % 80, Math.floor(i / 80)] as const);
    const covered = places.filter(([x, y]) => alone(x, y) === WHITE);
    expect(covered.length).toBeGreaterThan(50);
    expect(covered.every(([x, y]) => whole(x, y) === WHITE)).toBe(true);
  });

  it.each([
    ['#ff543D', 0.5, 'rgba(255,84,61,0.5)'],
    ['#111111', 7, 'rgba(17,17,17,1)'],
    ['red', 0.5, 'red'],
  ])('%s at %s is %s', (color, opacity, result) =>
    expect(colorWithOpacity(color, opacity)).toBe(result),
  );
});

describe('stickers', () => {
  const badge = (id: string): StickerLayer => ({
    kind: 'sticker',
    id: 'sticker-a',
    sticker: `badge:${id}`,
    x: 40,
    y: 20,
    size: 52,
    rotation: 0,
  });

  it('are as high as their badge asks', () => {
    expect(stickerSize(badge('vendido'))).toEqual({ width: 52, height: 20 });
    expect(stickerSize(badge('gone'))).toEqual({ width: 52, height: 52 });
    expect(stickerSize({ ...badge(''), sticker: 'emoji:\u{1F525}' }).height).toBe(52);
  });

  it.each([
    ['vendido', '#FF3C14'],
    ['nuevo', '#2E7D32'],
    ['arrow', '#FF3C14'],
  ])('%s is drawn in %s', (id, color) => {
    const expected = [...Skia.Color(color)].map((part) => Math.round(part * 255)).join();
    const pixel = draw(addLayer(createScene(size), badge(id)));
    expect(pixel(40, 20)).toBe(expected);
    expect(pixel(2, 20)).toBe(RED);
  });
});

describe('rendering and encoding', () => {
  it('gives at least one pixel', () => {
    const picture = sceneToPicture(createScene(size), { photo: photo(), fonts: null });
    const image = renderPicture(picture, { width: 0.4, height: 0.4 });
    expect([image.width(), image.height()]).toEqual([1, 1]);
  });

  const fake = (encodeToBytes: (format: number, quality: number) => unknown) =>
    ({ encodeToBytes }) as unknown as SkImage;

  it.each([
    [0.85, 85],
    [1.2, 100],
    [-1, 0],
  ])('quality %s encodes at %s', (quality, percent) => {
    const encodeToBytes = jest.fn(() => new Uint8Array(1));
    expect(encodeImage(fake(encodeToBytes), quality).format).toBe('jpeg');
    expect(encodeToBytes).toHaveBeenCalledWith(3, percent);
  });

  it('falls back to a PNG, then fails', () => {
    const onlyPng = fake((format) => (format === 4 ? new Uint8Array(1) : null));
    expect(encodeImage(onlyPng, 0.85).format).toBe('png');
    expect(() =>
      encodeImage(
        fake(() => null),
        0.85,
      ),
    ).toThrow(EditorError);
  });
});
