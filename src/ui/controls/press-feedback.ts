import type { Ref } from 'react';
import type {
  PressableProps as PlatformPressableProps,
  StyleProp,
  View,
  ViewStyle,
} from 'react-native';

import { PressedOpacity, PressScale } from '../tokens';

export const FEEDBACK = {
  control: { opacity: PressedOpacity.control, scale: PressScale.control },
  surface: { opacity: PressedOpacity.surface, scale: PressScale.surface },
  accent: { opacity: PressedOpacity.control, scale: PressScale.accent },
  fade: { opacity: PressedOpacity.surface, scale: 1 },
  none: { opacity: 1, scale: 1 },
} as const;

export type PressFeedback = keyof typeof FEEDBACK;

export type PressableProps = Omit<PlatformPressableProps, 'style'> & {
  ref?: Ref<View>;
  feedback?: PressFeedback;
  style?: StyleProp<ViewStyle>;
};
