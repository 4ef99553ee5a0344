import { useLayoutEffect, useRef } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { FadeInDown, FadeOutDown } from 'react-native-reanimated';

import { Icon } from '../controls/Icon';
import { PlainPressable } from '../controls/PlainPressable';
import { ClampedText } from '../controls/Text';
import { useTheme } from '../theme';
import {
  Fonts,
  Layout,
  Motion,
  PressedOpacity,
  Radius,
  rung,
  Shadows,
  Space,
  Type,
} from '../tokens';
import type { ToastRequest } from './toasts';

const ICONS = {
  info: null,
  success: { name: 'checkmark-circle', color: 'success' },
  error: { name: 'alert-circle', color: 'danger' },
} as const;

const IS_WEB = process.env.EXPO_OS === 'web';

type ToastProps = ToastRequest & {
  /** A screen reader has read it out where it was before; only a change of it is news. */
  isKnown?: boolean;
  onPress?: () => void;
  accessibilityHint?: string;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

export function Toast({
  title,
  body,
  tone = 'info',
  isKnown = false,
  onPress,
  accessibilityHint,
  style,
  testID,
}: ToastProps) {
  const theme = useTheme();
  const icon = ICONS[tone];

  const frame = useRef<View>(null);
  useLayoutEffect(() => {
    if (!IS_WEB) return;
    const element = frame.current as unknown as HTMLElement | null;
    // In the browser a copy plays the way out, which would be read out as another alert.
    return () => element?.removeAttribute('role');
  }, []);

  return (
    <Animated.View
      ref={frame}
      role={isKnown ? undefined : 'alert'}
      aria-live={IS_WEB && isKnown ? 'assertive' : undefined}
      testID={testID}
      entering={FadeInDown.duration(Motion.base)}
      exiting={FadeOutDown.duration(Motion.quick)}
      style={[
        {
          borderWidth: 1,
          borderColor: theme.border,
          borderRadius: Radius.lg,
          backgroundColor: theme.surface,
          ...Shadows.floating,
        },
        style,
      ]}
    >
      <PlainPressable
        movesOthers
        accessibilityRole="button"
        accessibilityLabel={[title, body].filter(Boolean).join('. ')}
        accessibilityHint={accessibilityHint}
        onPress={onPress}
        style={({ pressed }) => ({
          ...Layout.row2,
          borderRadius: Radius.lg,
          paddingHorizontal: Space.lg,
          paddingVertical: Space.sm,
          opacity: pressed ? PressedOpacity.surface : 1,
        })}
      >
        {icon && <Icon name={icon.name} color={theme[icon.color]} />}
        <View style={Layout.textColumn}>
          <ClampedText
            fullText={title}
            lines={body ? 1 : 3}
            style={{ ...Type.bodyStrong, fontFamily: Fonts.serif, color: theme.text }}
          />
          {!!body && (
            <ClampedText
              fullText={body}
              lines={2}
              style={{
                ...rung('bodySmall', 'plain'),
                lineHeight: 19,
                color: theme.textSecondary,
              }}
            />
          )}
        </View>
      </PlainPressable>
    </Animated.View>
  );
}
