import { useEffect } from 'react';
import { Text, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { PlainPressable } from '../controls/PlainPressable';
import { useHover } from '../device';
import { solid } from '../solid';
import { useResolvedColorScheme, useTheme } from '../theme';
import { Control, Easings, Motion, Radius, rung, Shadows, Space } from '../tokens';

const TRACK = { width: 46, height: 28 };
const THUMB_SIZE = 22;
const THUMB_TRAVEL = 18;

function Switch({ isOn }: { isOn: boolean }) {
  const theme = useTheme();
  // In the dark a thumb of the surface's colour would vanish in its track.
  const thumbColor = useResolvedColorScheme() === 'dark' ? theme.text : theme.surface;
  const position = useSharedValue(isOn ? 1 : 0);

  useEffect(() => {
    position.set(withTiming(isOn ? 1 : 0, { duration: Motion.quick, easing: Easings.inOut }));
  }, [isOn, position]);

  const fill = useAnimatedStyle(() => ({ opacity: position.get() }));
  const slide = useAnimatedStyle(() => ({
    transform: [{ translateX: position.get() * THUMB_TRAVEL }],
  }));

  return (
    <View
      style={{
        ...TRACK,
        justifyContent: 'center',
        padding: Space.hair,
        borderWidth: 1,
        borderRadius: Radius.pill,
        borderColor: theme.borderHover,
        backgroundColor: theme.backgroundSelected,
      }}
    >
      <Animated.View
        style={[
          {
            position: 'absolute',
            top: -1,
            right: -1,
            bottom: -1,
            left: -1,
            borderWidth: 1,
            borderRadius: Radius.pill,
            borderColor: theme.tint,
            backgroundColor: theme.tint,
            pointerEvents: 'none',
          },
          fill,
        ]}
      />
      <Animated.View
        style={[
          {
            width: THUMB_SIZE,
            height: THUMB_SIZE,
            borderRadius: Radius.pill,
            ...solid(thumbColor),
            ...Shadows.control,
          },
          slide,
        ]}
      />
    </View>
  );
}

type ToggleFieldProps = {
  label: string;
  value: boolean;
  onValueChange: (value: boolean) => void;
  /** A card of its own, or a plain row inside a `FormSection`. */
  variant?: 'bordered' | 'bare';
  /** Takes no presses; the owner draws it as resting. */
  disabled?: boolean;
};

/** A labelled switch. It shows the `value` it is given and only reports a press. */
export function ToggleField({
  label,
  value,
  onValueChange,
  variant = 'bordered',
  disabled = false,
}: ToggleFieldProps) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  const isBordered = variant === 'bordered';

  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="switch"
      accessibilityLabel={label}
      aria-checked={value}
      disabled={disabled}
      onPress={() => onValueChange(!value)}
      style={[
        {
          flexDirection: 'row',
          alignItems: 'center',
          gap: Space.lg,
          minHeight: Control.lg,
          paddingVertical: Space.sm,
        },
        isBordered && {
          borderWidth: 1,
          borderRadius: Radius.md,
          paddingHorizontal: Space.lg,
          borderColor: isHovered ? theme.borderHover : theme.border,
          backgroundColor: theme.surface,
        },
      ]}
    >
      <Text
        style={{
          ...(isBordered ? rung('bodyLarge', 'medium') : rung('body', 'semibold')),
          flex: 1,
          color: theme.text,
        }}
      >
        {label}
      </Text>
      <Switch isOn={value} />
    </PlainPressable>
  );
}
