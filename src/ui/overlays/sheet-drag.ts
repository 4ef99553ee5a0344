import { createContext } from 'react';
import { Gesture, PointerType, type PanGesture } from 'react-native-gesture-handler';
import {
  cancelAnimation,
  useSharedValue,
  withDelay,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { Easings, Motion } from '../tokens';
import { isFieldFocused, releaseVelocity, swallowNextClick } from './browser-drag';

const IS_WEB = process.env.EXPO_OS === 'web';

const DISMISS_RATIO = 0.3;
const DISMISS_VELOCITY = 900;
const RUBBER_BAND = 0.22;
const ACTIVATION_DISTANCE = 12;

/** How far the sheet moves for a travel of the finger; upwards it resists. */
export function dragForTravel(travel: number) {
  'worklet';
  return travel > 0 ? travel : travel * RUBBER_BAND;
}

/** The travel that would have brought the sheet where it is, to take it up again without a jump. */
export function travelForDrag(drag: number) {
  'worklet';
  return drag > 0 ? drag : drag / RUBBER_BAND;
}

export function isThrownAway(travel: number, velocity: number, windowHeight: number) {
  'worklet';
  return travel > DISMISS_RATIO * windowHeight || velocity > DISMISS_VELOCITY;
}

/** What a list inside the sheet needs to share the finger with it. */
export const SheetDragContext = createContext<{
  pan: PanGesture;
  drag: SharedValue<number>;
  listOffset: SharedValue<number>;
} | null>(null);

export function useSheetDrag(isEnabled: boolean, windowHeight: number, onClose: () => void) {
  /** How far the sheet is pulled down. */
  const drag = useSharedValue(0);
  /** How far a list inside is scrolled; the sheet moves only while it is at its top. */
  const listOffset = useSharedValue(0);
  /** Where the body begins. Held above it, the sheet moves wherever its list stands. */
  const bodyTop = useSharedValue(0);
  const isHeldByBody = useSharedValue(false);
  const travelBefore = useSharedValue(0);
  const isSelectingText = useSharedValue(false);

  function isListMoving() {
    'worklet';
    // A browser keeps the fingers that scroll to itself, and a mouse scrolls nothing by dragging.
    if (IS_WEB) return false;
    return isHeldByBody.get() && listOffset.get() > 0 && drag.get() <= 0;
  }

  const pan = Gesture.Pan()
    .enabled(isEnabled)
    .activeOffsetY([-ACTIVATION_DISTANCE, ACTIVATION_DISTANCE])
    .onBegin(({ y }) => isHeldByBody.set(y >= bodyTop.get()))
    .onStart(({ pointerType }) => {
      isSelectingText.set(IS_WEB && pointerType === PointerType.MOUSE && isFieldFocused());
      if (isSelectingText.get()) return;
      cancelAnimation(drag);
      travelBefore.set(travelForDrag(drag.get()));
    })
    .onUpdate(({ translationY }) => {
      if (isSelectingText.get()) return;
      if (isListMoving()) travelBefore.set(-translationY);
      drag.set(dragForTravel(travelBefore.get() + translationY));
    })
    .onEnd(({ translationY, velocityY }, isReleased) => {
      if (isSelectingText.get()) return;
      if (IS_WEB) scheduleOnRN(swallowNextClick);
      const travel = travelBefore.get() + translationY;
      const velocity = IS_WEB ? releaseVelocity() : velocityY;
      const rest = withTiming(0, { duration: Motion.quick, easing: Easings.enter });
      if (isReleased && !isListMoving() && isThrownAway(travel, velocity, windowHeight)) {
        scheduleOnRN(onClose);
        // Closing starts from where the finger let go. An owner that keeps the sheet gets it back.
        drag.set(withDelay(Motion.gentle, rest));
      } else {
        drag.set(rest);
      }
    });

  return { pan, drag, listOffset, bodyTop };
}
