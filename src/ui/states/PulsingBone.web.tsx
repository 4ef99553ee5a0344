import { StyleSheet, View, type ViewStyle } from 'react-native';

import { useReduceMotion } from '../device';
import { HIGH_OPACITY, LEG_MS, LOW_OPACITY, REST_OPACITY, type PulsingBoneProps } from './pulse';

export type Pulse = keyof typeof styles;

/** The browser runs the pulse itself: a script that moved every bone would delay what they wait for. */
export function useSkeletonPulse(isRunning = true): Pulse {
  if (useReduceMotion()) return 'resting';
  return isRunning ? 'running' : 'paused';
}

export function PulsingBone({ pulse = 'resting', style, testID }: PulsingBoneProps<Pulse>) {
  return <View testID={testID} style={[style, styles[pulse]]} />;
}

const swelling = (animationPlayState: string) =>
  ({
    animationKeyframes: [{ from: { opacity: LOW_OPACITY }, to: { opacity: HIGH_OPACITY } }],
    animationDuration: `${LEG_MS}ms`,
    animationTimingFunction: 'ease-in-out',
    animationDirection: 'alternate',
    animationIterationCount: 'infinite',
    animationPlayState,
  }) as ViewStyle;

const styles = StyleSheet.create({
  resting: { opacity: REST_OPACITY },
  running: swelling('running'),
  paused: swelling('paused'),
});
