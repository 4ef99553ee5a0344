import { notePointer, releaseVelocity } from './browser-drag';
import { dragForTravel, isThrownAway, travelForDrag } from './sheet-drag';

test.each([
  { travel: 200, drag: 200 },
  { travel: -100, drag: -22 },
])('a finger that travelled $travel has moved the sheet $drag', ({ travel, drag }) => {
  expect(dragForTravel(travel)).toBeCloseTo(drag);
  expect(travelForDrag(drag)).toBeCloseTo(travel);
});

test.each([
  { name: 'slow, 29 % of the window', travel: 290, velocity: 100, closes: false },
  { name: 'slow, 31 % of the window', travel: 310, velocity: 100, closes: true },
  { name: 'a short flick down', travel: 40, velocity: 901, closes: true },
  { name: 'a fling upwards', travel: -200, velocity: -3000, closes: false },
])('$name: closes $closes', ({ travel, velocity, closes }) => {
  expect(isThrownAway(travel, velocity, 1000)).toBe(closes);
});

test('a drag that rests before it lets go throws nothing, however fast it came', () => {
  for (let step = 0; step <= 6; step++) notePointer(step * 30, 1000 + step * 16);
  expect(releaseVelocity(1100)).toBeCloseTo(1875);
  expect(releaseVelocity(1200)).toBe(0);
});
