import { StyleSheet, type ViewStyle } from 'react-native';

import { useReduceMotion } from '../device';
import { Motion } from '../tokens';
import { PlainPressable } from './PlainPressable';
import { FEEDBACK, type PressableProps } from './press-feedback';

/** The browser eases the pressed look itself, which makes every button and card quicker to build. */
export function Pressable({ feedback = 'control', style, ...rest }: PressableProps) {
  const reduceMotion = useReduceMotion();
  const isInert = Boolean(rest.disabled) || feedback === 'none';
  const { opacity, scale } = FEEDBACK[feedback];
  return (
    <PlainPressable
      {...rest}
      style={({ pressed }) => [
        style,
        !isInert && !reduceMotion && styles.eased,
        !isInert && pressed && { opacity, transform: [{ scale }] },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  eased: {
    transitionProperty: 'opacity, transform',
    transitionDuration: `${Motion.quick}ms`,
    transitionTimingFunction: 'ease-out',
  } as ViewStyle,
});
