import type { StyleProp, ViewStyle } from 'react-native';

import { PressedOpacity, PressScale } from '../tokens';
import type { PlainPressableProps } from './PlainPressable';

export const FEEDBACK = {
  control: { opacity: PressedOpacity.control, scale: PressScale.control },
  surface: { opacity: PressedOpacity.surface, scale: PressScale.surface },
  accent: { opacity: PressedOpacity.control, scale: PressScale.accent },
  fade: { opacity: PressedOpacity.surface, scale: 1 },
  none: { opacity: 1, scale: 1 },
} as const;

export type PressFeedback = keyof typeof FEEDBACK;

export type PressableProps = Omit<PlainPressableProps, 'style'> & {
  feedback?: PressFeedback;
  style?: StyleProp<ViewStyle>;
};
