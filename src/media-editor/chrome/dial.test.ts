import { railTicks, sliderFraction, sliderValueAt, snapAngle, stepAngle, stepSlider } from './dial';

it.each([
  [-1.5, 0],
  [1.49, 0],
  [-2, -2],
  [-2.5, -2],
  [2.5, 3],
  [99, 45],
])('an angle of %s is reported as %s', (degrees, reported) =>
  expect(snapAngle(degrees, -45, 45)).toBe(reported),
);

it.each([
  [0, 1, 2],
  [0, -1, -2],
  [2, -1, 0],
  [-2, 1, 0],
  [7, 1, 8],
  [45, 1, 45],
] as const)('a step from %s by %s goes to %s', (value, direction, next) =>
  expect(stepAngle(value, direction, -45, 45)).toBe(next),
);

it('draws and labels the end of the rail, and only what is in sight', () => {
  const end = railTicks(45, -45, 45, 60);
  expect(end.map((tick) => tick.degrees)).toEqual([38, 40, 42, 44, 45]);
  expect(end.at(-1)).toEqual({ degrees: 45, x: 30, isMajor: true, isLabelled: true });
  expect(end[1]).toMatchObject({ isMajor: true, isLabelled: false });
  expect(railTicks(0, -45, 45, 392).length).toBeLessThanOrEqual(39);
  expect(railTicks(0, -45, 45, 0).some((tick) => tick.isLabelled)).toBe(false);
});

const mosaic = { minimum: 0, maximum: 4, step: 1 };
const opacity = { minimum: 0.15, maximum: 1, step: 0.05 };
it.each([
  [60, mosaic, 2],
  [62.5, mosaic, 3],
  [999, mosaic, 4],
  [-5, opacity, 0.15],
  [100, opacity, 1],
])('a touch at %s of 100 on %j gives %s', (x, range, value) =>
  expect(sliderValueAt(x, 100, range)).toBeCloseTo(value),
);

it('stays inside the range', () => {
  expect(stepSlider(1, 1, opacity)).toBe(1);
  expect(sliderFraction(7, mosaic)).toBe(1);
  expect(sliderFraction(3, { minimum: 3, maximum: 3, step: 1 })).toBe(0);
});
