import { useEffect, type ReactNode } from 'react';
import { useWindowDimensions } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { ModalWindow } from '@/ui/overlays/ModalWindow';
import { Easings, Motion } from '@/ui/tokens';

const SLIDE = { duration: Motion.gentle, easing: Easings.enter };

export type ComposerWindowProps = {
  label: string;
  onRequestClose: () => void;
  children: ReactNode;
};

/** A window that slides in over the whole screen. */
export function ComposerWindow({ children, ...window }: ComposerWindowProps) {
  const offset = useSharedValue(useWindowDimensions().height);
  useEffect(() => offset.set(withTiming(0, SLIDE)), [offset]);
  const slide = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
  return (
    <ModalWindow {...window}>
      <Animated.View style={[{ flex: 1 }, slide]}>{children}</Animated.View>
    </ModalWindow>
  );
}
