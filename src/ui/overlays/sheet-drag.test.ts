import { renderHook } from '@testing-library/react-native';

import { notePointer, releaseVelocity } from './browser-drag';
import { dragForTravel, isThrownAway, travelForDrag, useSheetDrag } from './sheet-drag';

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

test.each([
  { heldAt: 20, listOffset: 300, drag: 80 },
  { heldAt: 200, listOffset: 300, drag: 0 },
  { heldAt: 200, listOffset: 0, drag: 80 },
])(
  'on a phone, held $heldAt down with its list at $listOffset, it moves $drag',
  ({ heldAt, listOffset, drag }) => {
    const sheet = renderHook(() => useSheetDrag(true, 1000, () => {})).result.current;
    sheet.bodyTop.set(84);
    sheet.listOffset.set(listOffset);
    const { onBegin, onStart, onUpdate } = sheet.pan.handlers;
    onBegin!({ y: heldAt } as never);
    onStart!({} as never);
    onUpdate!({ translationY: 80 } as never);
    expect(sheet.drag.get()).toBe(drag);
  },
);
