import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { View, type LayoutChangeEvent } from 'react-native';
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { useReduceMotion } from '../device';
import { Easings, Layout } from '../tokens';

const CANVAS_FACTOR = 1.2;
const BAND_FACTOR = 0.35;
const SWEEP_MS = 1400;
const HOLD_MS = 900;

const LIGHT = ['rgba(255,255,255,0)', 'rgba(255,255,255,0.28)', 'rgba(255,255,255,0)'] as const;

/** A band of light that sweeps over its parent, which has to clip its content. */
export function DiagonalGlimmer() {
  const reduceMotion = useReduceMotion();
  const [area, setArea] = useState<{ width: number; height: number }>();

  function measure({ nativeEvent }: LayoutChangeEvent) {
    const { width, height } = nativeEvent.layout;
    setArea((current) =>
      current?.width === width && current.height === height ? current : { width, height },
    );
  }

  return (
    <View aria-hidden onLayout={measure} style={[Layout.fillCentered, { pointerEvents: 'none' }]}>
      {area && !reduceMotion && (
        <Band canvas={CANVAS_FACTOR * Math.hypot(area.width, area.height)} />
      )}
    </View>
  );
}

/** Crosses a square of the side `canvas` that is turned by 45 degrees and covers the whole parent. */
function Band({ canvas }: { canvas: number }) {
  const progress = useSharedValue(0);
  const bandWidth = BAND_FACTOR * canvas;

  useEffect(() => {
    progress.set(
      withRepeat(
        withSequence(
          withTiming(1, { duration: SWEEP_MS, easing: Easings.inOut }),
          withDelay(HOLD_MS, withTiming(0, { duration: 0 })),
        ),
        -1,
      ),
    );
    return () => cancelAnimation(progress);
  }, [progress]);

  const sweep = useAnimatedStyle(() => ({
    transform: [{ translateX: -bandWidth + progress.get() * (canvas + bandWidth) }],
  }));

  return (
    <View
      style={{ flexShrink: 0, width: canvas, height: canvas, transform: [{ rotate: '45deg' }] }}
    >
      <Animated.View style={[{ width: bandWidth, height: canvas }, sweep]}>
        <LinearGradient
          colors={LIGHT}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 0 }}
          style={{ flex: 1 }}
        />
      </Animated.View>
    </View>
  );
}
