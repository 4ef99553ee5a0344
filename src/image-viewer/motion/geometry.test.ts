import {
  backdropOpacity,
  canHandOff,
  clampTranslation,
  containSize,
  focalZoomTranslation,
  nextPageIndex,
  PAN_DISMISS,
  PAN_IMAGE,
  PAN_PAGE,
  pagerBounds,
  panSpill,
  resolvePanMode,
  rubberBandScale,
  shouldDismiss,
  withRubberBand,
} from './geometry';

const viewport = { width: 400, height: 800 };

it('fits an image, and takes one of unknown size to fill the window', () => {
  expect(containSize(4000, 3000, viewport)).toEqual({ width: 400, height: 300 });
  expect(containSize(40, 30, viewport)).toEqual({ width: 400, height: 300 });
  expect(containSize(0, 3000, viewport)).toEqual(viewport);
});

it('zooms about a point until an edge would come into the window', () => {
  const zoomed = focalZoomTranslation({ x: 100, y: 100 }, { x: 0, y: 0, scale: 1 }, 2.5);
  expect(zoomed).toEqual({ x: -150, y: -150 });
  const kept = clampTranslation({ x: -400, y: 150 }, { width: 400, height: 300 }, viewport, 2.5);
  expect(kept).toEqual({ x: -300, y: 0 });
});

it('resists past the ends', () => {
  expect(withRubberBand(-500, -400, 0, 400)).toBeCloseTo(-448.4, 1);
  expect(withRubberBand(100, -400, 0, 400)).toBeCloseTo(48.4, 1);
  expect(withRubberBand(-300, -400, 0, 400)).toBe(-300);
  expect([7, 0.5, 3].map(rubberBandScale)).toEqual([6.25, 0.8, 3]);
  expect([0, 1, 5].map((count) => pagerBounds(count, 400).min)).toEqual([0, 0, -1600]);
});

it('hands what the image cannot take to a page that exists', () => {
  expect(panSpill(130, 100)).toEqual({ value: 100, spill: 30 });
  expect(panSpill(-50, 0)).toEqual({ value: 0, spill: -50 });
  expect([canHandOff(30, 0, 5), canHandOff(-30, 4, 5), canHandOff(0, 2, 5)]).not.toContain(true);
  expect([canHandOff(30, 1, 5), canHandOff(-30, 3, 5)]).not.toContain(false);
});

it.each([
  ['a slow drag past a quarter', 2, -920, 0, 3],
  ['a fling against the drag', 2, -920, 600, 1],
  ['a short slow drag', 2, -880, -400, 2],
  ['exactly the speed of a fling', 2, -800, 500, 2],
  ['a drag past the last page', 4, -1750, 0, 4],
  ['a fling before the first', 0, 20, 900, 0],
])('pages after %s', (_, currentIndex, pagerX, velocityX, next) => {
  expect(nextPageIndex({ pagerX, velocityX, viewportWidth: 400, currentIndex, count: 5 })).toBe(
    next,
  );
});

it.each([
  [3, 40, 1, 5, PAN_DISMISS],
  [40, 40, 1, 5, PAN_PAGE],
  [40, 3, 1, 1, PAN_DISMISS],
  [40, 3, 1.01, 5, PAN_IMAGE],
])('gives a drag of %i, %i at scale %d among %i its meaning', (dx, dy, scale, count, mode) => {
  expect(resolvePanMode(dx, dy, scale, count)).toBe(mode);
});

it.each([
  [230, 0, true],
  [-230, 0, true],
  [200, 950, true],
  [-200, 950, false],
  [200, 900, false],
])('a drag of %i released at %i closes: %s', (dy, velocity, closes) => {
  expect(shouldDismiss(dy, velocity, 1000)).toBe(closes);
});

it('fades the backdrop down to its floor', () => {
  expect(backdropOpacity(-200, 800)).toBeCloseTo(0.575);
  expect(backdropOpacity(700, 800)).toBeCloseTo(0.15);
});
