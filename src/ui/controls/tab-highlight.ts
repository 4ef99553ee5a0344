import { useEffect } from 'react';
import {
  Easing,
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

export type Segment<Value extends string = string> = { value: Value; label: string };

export const TAB_TIMING = { duration: 200, easing: Easing.out(Easing.cubic) };

/** The colour of a tab's label between its quiet and its selected state. */
export function useTabLabelColor(
  isSelected: boolean,
  quietColor: string,
  selectedColor: string,
  follow?: { progress: SharedValue<number>; index: number },
) {
  const highlight = useSharedValue(isSelected ? 1 : 0);
  const progress = follow?.progress;
  const index = follow?.index ?? 0;

  useEffect(() => {
    highlight.set(withTiming(isSelected ? 1 : 0, TAB_TIMING));
  }, [isSelected, highlight]);

  return useAnimatedStyle(() => {
    const light = progress ? Math.max(0, 1 - Math.abs(progress.get() - index)) : highlight.get();
    return { color: interpolateColor(light, [0, 1], [quietColor, selectedColor]) };
  });
}
