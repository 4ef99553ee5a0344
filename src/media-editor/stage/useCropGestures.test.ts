import { act, renderHook } from '@testing-library/react-native';

import { useCropGestures } from './useCropGestures';
import { useCropTool } from './useCropTool';

const base = { width: 4000, height: 3000 };
const stage = { width: 400, height: 400 };
const WHOLE = { originX: 0, originY: 0, ...base };
const MIDDLE = { x: 200, y: 200, focalX: 200, focalY: 200, numberOfPointers: 2 };

type Step = 'onBegin' | 'onStart' | 'onUpdate' | 'onEnd' | 'onFinalize';

function openTool() {
  const { result } = renderHook(() => {
    const tool = useCropTool({ base, stage, circular: false, busy: false });
    return { tool, gestures: useCropGestures({ tool, enabled: true, busy: false, inset: 0 }) };
  });
  const recogniser =
    (index: number) =>
    (step: Step, event = {}) =>
      act(async () => {
        const { handlers } = result.current.gestures.toGestureArray()[index]!;
        handlers[step]!({ ...MIDDLE, ...event } as never, true);
      });
  return { tool: () => result.current.tool, pinch: recogniser(0), pan: recogniser(1) };
}

it('keeps the view with a pinch when a pan gives up that never began to move', async () => {
  const { tool, pinch, pan } = openTool();
  await pan('onBegin');
  await pinch('onStart');
  await pinch('onUpdate', { scale: 1.5 });
  await pan('onFinalize');
  expect(tool().crop).toEqual(WHOLE);
  await pinch('onUpdate', { scale: 2 });
  await pinch('onEnd');
  expect(tool().crop).toEqual({ originX: 1000, originY: 750, width: 2000, height: 1500 });
});

it('forgets a gesture under which the view was reset', async () => {
  const { tool, pinch } = openTool();
  await pinch('onStart');
  await pinch('onUpdate', { scale: 2 });
  act(() => tool().reset());
  await pinch('onUpdate', { scale: 3 });
  await pinch('onEnd');
  expect(tool()).toMatchObject({ crop: WHOLE, isGesturing: false });
  expect(tool().cropView.get().zoom).toBe(1);
});

it('keeps the shape of the frame when its ratio is set free', () => {
  const { tool } = openTool();
  act(() => tool().chooseRatio('square'));
  act(() => tool().reset());
  act(() => tool().chooseRatio('free'));
  expect(tool().crop).toEqual({ originX: 500, originY: 0, width: 3000, height: 3000 });
});
