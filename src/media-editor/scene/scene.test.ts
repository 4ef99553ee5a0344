import { boundExportSize, normalizeAngle, stepToBasePx } from './geometry';
import { hitTestLayer } from './hit-test';
import {
  addLayer,
  baseSize,
  createScene,
  initialSceneFor,
  isCropped,
  nextLayerId,
  sceneIsDirty,
  setStraighten,
  updateLayer,
  type EditorScene,
  type StickerLayer,
  type StrokeLayer,
  type TagLayer,
} from './scene';
import { appendStrokePoint, paintDisplayRect, paintPointToBase, paintView } from './stage-mapping';
import { fromPicturePoint, straightenCoverScale, toPicturePoint } from './straighten';
import { estimateTagText, measureTag, placeTag, tagAnchorPoint } from './tags';
import { rotateScene } from './turning';

const photo = { width: 400, height: 300 };
const sticker: StickerLayer = {
  kind: 'sticker',
  id: 'sticker-a',
  sticker: 'badge:ring',
  x: 100,
  y: 100,
  size: 40,
  rotation: 0,
};
const stroke: StrokeLayer = {
  kind: 'stroke',
  id: 'ink-a',
  effect: 'ink',
  points: [10, 20, 30, 40, 5],
  width: 8,
};
const tag: TagLayer = {
  kind: 'tag',
  id: 'tag-a',
  text: 'Lamp',
  x: 100,
  y: 100,
  size: 20,
  rotation: 0,
  side: 'right',
};
const cropped = (crop: EditorScene['crop']): EditorScene => ({ ...createScene(photo), crop });

describe('scene', () => {
  it.each([
    ['fresh', createScene(photo), false],
    ['turned', { ...createScene(photo), rotation: 1 }, true],
    ['level within a hundredth of a degree', setStraighten(createScene(photo), 0.01), false],
    ['straightened', setStraighten(createScene(photo), -2), true],
    ['with a layer', addLayer(createScene(photo), sticker), true],
    ['crop of everything', cropped({ originX: 0.4, originY: 0, width: 399.6, height: 300 }), false],
    ['crop', cropped({ originX: 0, originY: 0, width: 399, height: 300 }), true],
  ])('%s: dirty is %s', (_, scene, dirty) => expect(sceneIsDirty(scene)).toBe(dirty));

  it('judges a crop by the turned photo', () => {
    const turned = { ...cropped({ originX: 0, originY: 0, width: 300, height: 400 }), rotation: 1 };
    expect(baseSize(turned)).toEqual({ width: 300, height: 400 });
    expect(isCropped(turned)).toBe(false);
  });

  it('keeps a stored scene only for a photo of its size', () => {
    const stored = addLayer(createScene(photo), sticker);
    expect(initialSceneFor(stored, photo)).toBe(stored);
    expect(initialSceneFor(stored, { width: 200, height: 150 }).layers).toEqual([]);
  });

  it.each([
    [50, 45],
    [-99, -45],
    [NaN, 0],
  ])('straightening by %s gives %s', (degrees, kept) =>
    expect(setStraighten(createScene(photo), degrees).straighten).toBe(kept),
  );

  it('changes one layer and keeps the others as they are', () => {
    const scene = addLayer(addLayer(createScene(photo), stroke), sticker);
    const moved = updateLayer(scene, sticker.id, (layer) => ({ ...layer, x: 1 }) as StickerLayer);
    expect(moved.layers[0]).toBe(stroke);
    expect(moved.layers[1]).toMatchObject({ x: 1, y: 100 });
  });

  it('numbers layers across prefixes', () => {
    const number = (id: string) => Number(id.split('-')[1]);
    expect(number(nextLayerId('sticker'))).toBe(number(nextLayerId('text')) - 1);
  });
});

describe('turning', () => {
  it('turns the crop and every layer with the photo', () => {
    const scene = {
      ...cropped({ originX: 10, originY: 20, width: 100, height: 50 }),
      layers: [stroke, sticker],
    };
    const turned = rotateScene(scene, 1);
    expect(turned.crop).toEqual({ originX: 230, originY: 10, width: 50, height: 100 });
    expect(turned.layers[0]).toMatchObject({ points: [280, 10, 260, 30] });
    expect(turned.layers[1]).toMatchObject({ x: 200, y: 100, rotation: Math.PI / 2 });
  });

  it.each([
    [0, 0],
    [4, 0],
    [-1, 3],
    [5, 1],
  ])('%s turns end at %s', (turns, rotation) => {
    const scene = createScene(photo);
    const turned = rotateScene(scene, turns);
    expect(turned.rotation).toBe(rotation);
    expect(turned === scene).toBe(rotation === 0);
  });

  it('comes back after four turns', () => {
    const scene = {
      ...cropped({ originX: 10, originY: 20, width: 100, height: 50 }),
      layers: [{ ...stroke, points: [10, 20, 30, 40] }, sticker],
    };
    let turned: EditorScene = scene;
    for (let i = 0; i < 4; i += 1) turned = rotateScene(turned, 1);
    expect(turned).toEqual(scene);
  });

  it('keeps a tag upright on the point it labels', () => {
    const scene = addLayer(createScene(photo), tag);
    const anchor = tagAnchorPoint(tag, estimateTagText);
    const turned = rotateScene(scene, 1).layers[0] as TagLayer;
    expect(turned.rotation).toBe(0);
    const after = tagAnchorPoint(turned, estimateTagText);
    expect(after.x).toBeCloseTo(300 - anchor.y);
    expect(after.y).toBeCloseTo(anchor.x);
  });
});

describe('straightening', () => {
  it('covers the picture whichever way it leans', () => {
    expect(straightenCoverScale(photo, 0)).toBe(1);
    expect(straightenCoverScale(photo, 10)).toBeCloseTo(1.2163, 4);
    expect(straightenCoverScale(photo, -10)).toBe(straightenCoverScale(photo, 10));
    expect(straightenCoverScale({ width: 9, height: 9 }, 45)).toBeCloseTo(Math.SQRT2);
    expect(straightenCoverScale({ width: 0, height: 9 }, 45)).toBe(1);
  });

  it('maps points there and back', () => {
    const scene = setStraighten(createScene(photo), 17);
    const there = toPicturePoint(scene, { x: 50, y: 60 });
    const back = fromPicturePoint(scene, there);
    expect(there.x).not.toBeCloseTo(50, 0);
    expect(back.x).toBeCloseTo(50);
    expect(back.y).toBeCloseTo(60);
  });
});

describe('on the stage', () => {
  const view = paintView(cropped({ originX: 100, originY: 100, width: 200, height: 100 }), {
    width: 100,
    height: 100,
  });

  it('fits the crop into the stage and maps touches back', () => {
    expect(paintDisplayRect(view)).toEqual({ x: 0, y: 25, width: 100, height: 50 });
    expect(paintPointToBase(view, 50, 50)).toEqual({ x: 200, y: 150 });
    expect(paintView(createScene(photo), { width: 0, height: 9 }).scale).toBe(1);
  });

  it('drops stroke points closer than two stage points', () => {
    const points = [10, 10];
    expect(appendStrokePoint(points, { x: 13, y: 10 }, view)).toBe(points);
    expect(appendStrokePoint(points, { x: 14, y: 10 }, view)).toEqual([10, 10, 14, 10]);
    expect(appendStrokePoint([], { x: 1, y: 2 }, view)).toEqual([1, 2]);
  });

  it.each([
    ['the upper of two', { x: 100, y: 100 }, 'upper'],
    ['just outside the turned box', { x: 100, y: 132 }, 'upper'],
    ['beyond the tolerance', { x: 100, y: 140 }, undefined],
    ['the lower one beside it', { x: 122, y: 78 }, 'lower'],
    ['only a stroke', { x: 10, y: 20 }, undefined],
  ])('a touch on %s', (_, point, id) => {
    const lower = { ...sticker, id: 'lower' };
    const upper = { ...sticker, id: 'upper', rotation: Math.PI / 4 };
    const box = () => ({ width: 40, height: 40 });
    expect(hitTestLayer([lower, upper, stroke], point, box, 4)?.id).toBe(id);
  });
});

describe('tags', () => {
  const bounds = { x: 0, y: 0, width: 400, height: 300 };
  const { width, height } = measureTag(tag, estimateTagText);

  it.each([
    ['room on the right', { x: 50, y: 100 }, 'right'],
    ['near the right edge', { x: 390, y: 100 }, 'left'],
  ])('%s', (_, anchor, side) => {
    const placed = { ...tag, ...placeTag(tag, anchor, bounds, estimateTagText) };
    expect(placed.side).toBe(side);
    expect(tagAnchorPoint(placed, estimateTagText).x).toBeCloseTo(anchor.x);
  });

  it('stays inside the bounds from top to bottom', () => {
    expect(placeTag(tag, { x: 50, y: 0 }, bounds, estimateTagText).y).toBe(height / 2);
    expect(placeTag(tag, { x: 50, y: 300 }, bounds, estimateTagText).y).toBe(300 - height / 2);
  });

  it('starts at the left edge when wider than the bounds', () => {
    const narrow = { x: 7, y: 0, width: width - 1, height: 300 };
    expect(placeTag(tag, { x: 60, y: 99 }, narrow, estimateTagText).x).toBe(7 + width / 2);
  });
});

describe('sizes', () => {
  it.each([
    [4000, 3000, 1600, 1200],
    [1200, 900, 1200, 900],
    [3000, 1000, 1600, 533],
    [12000, 2, 1600, 1],
    [0.4, 0.4, 1, 1],
  ])('%s × %s is exported at %s × %s', (width, height, outWidth, outHeight) =>
    expect(boundExportSize({ width, height }, 1600)).toEqual({
      width: outWidth,
      height: outHeight,
    }),
  );

  it('measures steps on the short side and angles within one turn', () => {
    expect(stepToBasePx(0.1, photo)).toBe(30);
    expect(stepToBasePx(0.1, { width: 1, height: 1 })).toBe(1);
    expect(normalizeAngle(-Math.PI / 2)).toBeCloseTo(1.5 * Math.PI);
    expect(normalizeAngle(2 * Math.PI)).toBe(0);
    expect(normalizeAngle(-1e-20)).toBeLessThan(2 * Math.PI);
  });
});
