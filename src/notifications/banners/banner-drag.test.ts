import {
  DRAG_DOWN,
  DRAG_NONE,
  DRAG_SIDEWAYS,
  DRAG_UP,
  exitDuration,
  resolveDragAxis,
  rubberBand,
  shouldDismissBanner,
} from './banner-drag';

test.each([
  [4, -4, DRAG_NONE],
  [6, 6, DRAG_SIDEWAYS],
  [2, -6, DRAG_UP],
  [2, 6, DRAG_DOWN],
])('a move by %i, %i chooses axis %i', (x, y, axis) => {
  expect(resolveDragAxis(x, y)).toBe(axis);
});

test.each([
  [-40, 0, true],
  [-30, 0, false],
  [-6, -701, true],
  [-30, 900, false],
])('%i of 100 points, released at %i a second, dismisses: %s', (distance, speed, isDismissed) => {
  expect(shouldDismissBanner(distance, speed, 100)).toBe(isDismissed);
});

test('a pull downwards meets ever more resistance', () => {
  expect([-10, 96, 288].map((pull) => rubberBand(pull))).toEqual([0, 12, 18]);
});

test.each([
  [100, 1000, 120],
  [-140, -700, 200],
  [100, 0, 260],
])('%i points at %i a second take %i ms', (remaining, speed, duration) => {
  expect(exitDuration(remaining, speed)).toBe(duration);
});
