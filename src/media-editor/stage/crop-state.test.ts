import { act, renderHook } from '@testing-library/react-native';

import { useCropTool } from './useCropTool';

const base = { width: 3000, height: 4000 };
const UPRIGHT = { width: 360, height: 480 };
const LYING = { width: 700, height: 220 };
const COVERED = { width: 0, height: 0 };

it.each([
  ['a corner at rest', { x: 0, y: 0, width: 120, height: 90 }, 1],
  ['the whole width', { x: 0, y: 100, width: 360, height: 200 }, 1],
  ['a tall part, zoomed in', { x: 150, y: 0, width: 140, height: 480 }, 3],
  ['a small part, zoomed in', { x: 20, y: 400, width: 56, height: 56 }, 4],
])('turning the phone and back frames the same part of the photo: %s', (_, frame, zoom) => {
  const { result, rerender } = renderHook(
    (stage: typeof UPRIGHT) => useCropTool({ base, stage, circular: false, busy: false }),
    { initialProps: UPRIGHT },
  );
  const view = { natural: base, stage: UPRIGHT, zoom, center: { x: 180, y: 240 } };
  act(() => result.current.commitCropGesture(frame, view));
  const before = Object.values(result.current.crop!);

  function expectSamePart() {
    const moved = Object.values(result.current.crop!).map((side, index) => side - before[index]!);
    expect(Math.max(...moved.map(Math.abs))).toBeLessThanOrEqual(1);
  }
  rerender(LYING);
  expectSamePart();
  rerender(COVERED);
  rerender(UPRIGHT);
  expectSamePart();
});
