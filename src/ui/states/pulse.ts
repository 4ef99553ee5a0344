import type { StyleProp, ViewStyle } from 'react-native';

export const LOW_OPACITY = 0.45;
export const HIGH_OPACITY = 0.85;
/** Of a bone that doesn't pulse. */
export const REST_OPACITY = 0.65;
export const LEG_MS = 700;

export type PulsingBoneProps<Pulse> = {
  pulse?: Pulse;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};
