import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { PlainPressable } from '../controls/PlainPressable';
import { useTheme } from '../theme';
import { Layout } from '../tokens';

// Browsers would otherwise stop at the backdrop on every round through the window's controls.
const UNFOCUSABLE = process.env.EXPO_OS === 'web' ? { tabIndex: null as never } : {};

// They have Escape and the window's own buttons: only on phones is the backdrop a control of its own.
const IS_CONTROL = process.env.EXPO_OS !== 'web';

type BackdropProps = {
  /** How far the dimming has come; without it, all the way. */
  progress?: SharedValue<number>;
  /** What lies above this height stays undimmed, but is no less part of the backdrop. */
  dimsFrom?: number;
  label?: string;
  onPress?: () => void;
  testID?: string;
};

/** Dims what lies behind a sheet or menu and takes the taps beside it. */
export function Backdrop({ progress, dimsFrom = 0, label, onPress, testID }: BackdropProps) {
  const { overlay } = useTheme();
  const dimming = useAnimatedStyle(() => ({ opacity: progress?.get() ?? 1 }));
  return (
    <PlainPressable
      {...UNFOCUSABLE}
      accessible={Boolean(label)}
      {...(IS_CONTROL && label && { accessibilityRole: 'button', accessibilityLabel: label })}
      onPress={onPress}
      style={[Layout.fill, { cursor: 'auto' }]}
      testID={testID}
    >
      <Animated.View
        style={[
          Layout.fill,
          { top: dimsFrom, backgroundColor: overlay, pointerEvents: 'none' },
          dimming,
        ]}
      />
    </PlainPressable>
  );
}
