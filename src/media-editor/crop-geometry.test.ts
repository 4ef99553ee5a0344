import {
  clampCenter,
  clampFrame,
  fitAspectRect,
  fitScale,
  frameBounds,
  MAX_ZOOM_FACTOR,
  nearestHandle,
  photoRect,
  pinchPan,
  rectToImageCrop,
  resizeFrame,
  zoomAroundPoint,
  zoomRange,
  type CropHandle,
  type CropView,
} from './crop-geometry';

const stage = { width: 300, height: 400 };
const view: CropView = {
  natural: { width: 4000, height: 3000 },
  stage,
  zoom: 1,
  center: { x: 150, y: 200 },
};
const square = { x: 0, y: 50, width: 300, height: 300 };

it('fits the photo and a square frame into the stage', () => {
  expect(fitScale(view.natural, stage)).toBe(0.075);
  expect(photoRect(view)).toEqual({ x: 0, y: 87.5, width: 300, height: 225 });
  expect(fitAspectRect({ x: 0, y: 0, ...stage }, 1, view.center)).toEqual(square);
  const band = zoomRange(view, square);
  expect(band.min).toBeCloseTo(4 / 3);
  expect(band.max).toBeCloseTo(8);
  expect(rectToImageCrop(square, { ...view, zoom: 4 / 3 })).toEqual({
    originX: 500,
    originY: 0,
    width: 3000,
    height: 3000,
  });
});

it.each([
  [{ width: 0, height: 5 }],
  [{ width: -1, height: 5 }],
  [{ width: Infinity, height: 5 }],
  [{ width: NaN, height: 5 }],
])('answers for a photo of %j', (natural) => {
  expect(fitScale(natural, stage)).toBe(1);
  expect(zoomRange({ ...view, natural }, square)).toEqual({ min: 1, max: MAX_ZOOM_FACTOR });
  expect(rectToImageCrop(square, { ...view, natural })).toEqual({
    originX: 0,
    originY: 0,
    ...natural,
  });
});

it('keeps the photo over the frame, or centred where it is too small', () => {
  const pushed = { ...view, center: { x: 900, y: 900 } };
  expect(clampCenter(pushed, square)).toEqual({ x: 150, y: 200 });
  expect(clampCenter({ ...pushed, zoom: 2 }, square)).toEqual({ x: 300, y: 275 });
  expect(frameBounds({ ...view, zoom: 2 })).toEqual({ x: 0, y: 0, width: 300, height: 400 });
});

const bounds = { x: 0, y: 0, width: 400, height: 300 };
it.each([
  ['a free frame below the minimum', { width: 0, height: NaN }, {}, { width: 56, height: 56 }],
  ['a ratio that must grow', { width: 10, height: 60 }, { aspect: 2 }, { width: 120, height: 60 }],
  ['a ratio too large', { width: 900, height: 10 }, { aspect: 1 }, { width: 300, height: 300 }],
])('clamps %s', (_, size, limits, expected) => {
  const frame = clampFrame({ x: -9, y: 999, ...size }, bounds, { minSize: 56, ...limits });
  expect(frame).toEqual({ x: 0, y: 300 - expected.height, ...expected });
});

it('lets the bounds win over the minimum', () => {
  const slim = { x: 0, y: 0, width: 20, height: 300 };
  const any = { x: 0, y: 0, width: 80, height: 80 };
  expect(clampFrame(any, slim, { minSize: 56 }).width).toBe(20);
  expect(clampFrame(any, slim, { minSize: 56, aspect: 1 })).toMatchObject({
    width: 20,
    height: 20,
  });
  expect(clampFrame(any, { ...slim, width: 0 }, { aspect: 1 }).width).toBe(0);
});

it.each<[CropHandle, [number, number], number | undefined, number[]]>([
  ['se', [150, 120], 1, [0, 0, 135, 135]],
  ['e', [160, 50], 2, [0, 10, 160, 80]],
  ['se', [-50, -50], undefined, [0, 0, 56, 56]],
  ['nw', [500, 500], undefined, [44, 44, 56, 56]],
  ['n', [50, 30], undefined, [0, 30, 100, 70]],
  ['s', [50, 900], undefined, [0, 0, 100, 300]],
])('drags %s to %j at the ratio %s', (handle, [x, y], aspect, [fx, fy, width, height]) => {
  const frame = { x: 0, y: 0, width: 100, height: 100 };
  const resized = resizeFrame(frame, handle, { x, y }, bounds, { minSize: 56, aspect });
  expect(resized).toEqual({ x: fx, y: fy, width, height });
});

it('takes the nearest handle, the first one on a tie', () => {
  const frame = { x: 0, y: 0, width: 40, height: 40 };
  expect(nearestHandle({ x: 10, y: 0 }, frame, ['nw', 'n'], 28)).toBe('nw');
  expect(nearestHandle({ x: 10, y: 0 }, frame, ['n', 'nw'], 28)).toBe('n');
  expect(nearestHandle({ x: -28, y: 0 }, frame, ['nw'], 28)).toBe('nw');
  expect(nearestHandle({ x: -28.1, y: 0 }, frame, ['nw'], 28)).toBeNull();
});

it('zooms around the fingers and follows them', () => {
  expect(zoomAroundPoint(view, 2, { x: 0, y: 0 })).toEqual({ x: 300, y: 400 });
  expect(zoomAroundPoint({ ...view, zoom: 0.2 }, 0.9, { x: 0, y: 0 })).toEqual(view.center);
  expect(pinchPan({ x: 1, y: 1 }, { x: 5, y: 5 }, { x: 7, y: 4 })).toEqual({ x: 3, y: 0 });
});

it('crops never below one pixel, never outside the photo', () => {
  const tiny = { x: 9999, y: -9999, width: 0.001, height: 0.001 };
  expect(rectToImageCrop(tiny, view)).toEqual({ originX: 3999, originY: 0, width: 1, height: 1 });
});
