import { useEffect, useEffectEvent } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
  type SharedValue,
  type WithTimingConfig,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useReduceMotion } from '@/ui/device';
import { Easings, Motion, Space } from '@/ui/tokens';

import {
  DISMISS_X_RATIO,
  DRAG_DOWN,
  DRAG_NONE,
  DRAG_SIDEWAYS,
  DRAG_SLOP,
  DRAG_UP,
  dragOpacity,
  exitDuration,
  resolveDragAxis,
  rubberBand,
  shouldDismissBanner,
} from './banner-drag';
import { timeToLive } from './queue';

const IS_WEB = process.env.EXPO_OS === 'web';

export type BannerLife = {
  /** How far below the window's top the card stands. */
  topInset: number;
  visibleUntil: number | null;
  onPress: () => void;
  /** Called once, when the card has left by itself or by a swipe. */
  onDismiss: () => void;
};

/** A banner's way in, its drag and its way out. */
export function useBannerMotion(
  { width, height }: { width: number; height: number },
  { topInset, visibleUntil, onPress, onDismiss }: BannerLife,
) {
  const isMotionReduced = useReduceMotion();
  const translateX = useSharedValue(0);
  const translateY = useSharedValue(0);
  const opacity = useSharedValue(0);
  const scale = useSharedValue(1);
  const dragAxis = useSharedValue(DRAG_NONE);
  const isLeaving = useSharedValue(false);
  const travel = height > 0 ? height + topInset + Space.sm : 0;
  const exitX = width + 2 * Space.lg;
  const pace = isMotionReduced ? 0 : 1;

  function leave(
    offset: SharedValue<number>,
    target: number,
    timing: WithTimingConfig & { duration: number },
  ) {
    'worklet';
    const duration = timing.duration * pace;
    isLeaving.set(true);
    opacity.set(withTiming(0, { duration }));
    offset.set(
      withTiming(target, { ...timing, duration }, (isFinished) => {
        if (isFinished) scheduleOnRN(onDismiss);
      }),
    );
  }

  useEffect(() => {
    if (travel === 0 || isLeaving.get()) return;
    translateY.set(-travel);
    scale.set(0.96);
    translateY.set(
      withTiming(0, { duration: Motion.gentle * pace, easing: Easing.out(Easing.back(1.1)) }),
    );
    opacity.set(withTiming(1, { duration: Motion.quick * pace }));
    scale.set(withTiming(1, { duration: Motion.base * pace, easing: Easing.out(Easing.cubic) }));
  }, [travel, pace, isLeaving, translateY, opacity, scale]);

  const expire = useEffectEvent(() => {
    if (isLeaving.get()) return;
    leave(translateY, -travel, { duration: Motion.base, easing: Easings.exit });
  });

  useEffect(() => {
    if (travel === 0) return;
    const timer = setTimeout(() => expire(), timeToLive(visibleUntil, Date.now()));
    return () => clearTimeout(timer);
  }, [travel, visibleUntil]);

  const settle = { duration: Motion.quick * pace };

  const pan = Gesture.Pan()
    .maxPointers(1)
    .minDistance(DRAG_SLOP)
    .onBegin(() => {
      'worklet';
      dragAxis.set(DRAG_NONE);
    })
    .onUpdate(({ translationX: x, translationY: y }) => {
      'worklet';
      if (isLeaving.get()) return;
      if (dragAxis.get() === DRAG_NONE) dragAxis.set(resolveDragAxis(x, y));
      const axis = dragAxis.get();
      if (axis === DRAG_DOWN) translateY.set(rubberBand(y));
      else if (axis === DRAG_UP) {
        translateY.set(y);
        opacity.set(dragOpacity(y, height));
      } else if (axis === DRAG_SIDEWAYS) {
        translateX.set(x);
        opacity.set(dragOpacity(x, width));
      }
    })
    .onEnd(({ translationX: x, translationY: y, velocityX, velocityY }) => {
      'worklet';
      if (isLeaving.get()) return;
      const axis = dragAxis.get();
      if (axis === DRAG_UP && shouldDismissBanner(y, velocityY, height)) {
        leave(translateY, -travel, { duration: exitDuration(travel + y, velocityY) });
      } else if (
        axis === DRAG_SIDEWAYS &&
        shouldDismissBanner(x, velocityX, width, DISMISS_X_RATIO)
      ) {
        const target = x < 0 ? -exitX : exitX;
        leave(translateX, target, { duration: exitDuration(target - x, velocityX) });
      } else {
        translateX.set(withTiming(0, settle));
        translateY.set(withTiming(0, settle));
        opacity.set(withTiming(1, settle));
      }
    });

  // Browsers send a click after the tap; with the card gone by then, it would press what lies below.
  const browserTap = IS_WEB && {
    onClick() {
      if (dragAxis.get() === DRAG_NONE && !isLeaving.get()) onPress();
    },
  };

  const tap = Gesture.Tap()
    .enabled(!IS_WEB)
    .maxDistance(DRAG_SLOP)
    .onEnd((_event, isTap) => {
      'worklet';
      if (isTap && !isLeaving.get()) scheduleOnRN(onPress);
    });

  const motionStyle = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [
      { translateY: translateY.get() },
      { translateX: translateX.get() },
      { scale: scale.get() },
    ],
  }));

  return { gesture: Gesture.Race(pan, tap), browserTap, motionStyle };
}
