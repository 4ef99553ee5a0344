import { View } from 'react-native';
import Animated, { interpolate, useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { Icon } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, IconKey, PressedOpacity, Radius, Space } from '@/ui/tokens';

const SLOT_WIDTH = 104;

type RemoveFavoriteActionProps = {
  /** From 0, closed, to 1, fully open. */
  progress: SharedValue<number>;
  isOpen: boolean;
  pending: boolean;
  onPress: () => void;
};

/** What a swiped favorite uncovers. */
export function RemoveFavoriteAction({
  progress,
  isOpen,
  pending,
  onPress,
}: RemoveFavoriteActionProps) {
  const theme = useTheme();
  const { translate } = useTranslate();

  const discStyle = useAnimatedStyle(() => ({
    opacity: interpolate(progress.get(), [0, 0.35], [0, 1], 'clamp'),
    transform: [{ scale: interpolate(progress.get(), [0, 0.7, 1], [0.3, 1.06, 1], 'clamp') }],
  }));
  const labelStyle = useAnimatedStyle(() => ({
    opacity: interpolate(progress.get(), [0.4, 0.95], [0, 1], 'clamp'),
    transform: [{ translateY: interpolate(progress.get(), [0.4, 1], [7, 0], 'clamp') }],
  }));

  return (
    <View
      aria-hidden={!isOpen}
      importantForAccessibility={isOpen ? 'auto' : 'no-hide-descendants'}
      style={{ width: SLOT_WIDTH, paddingLeft: Space.sm }}
    >
      <PlainPressable
        accessibilityRole="button"
        accessibilityLabel={translate('favorites.remove')}
        disabled={pending}
        tabIndex={isOpen ? 0 : -1}
        onPress={onPress}
        style={({ pressed }) => ({
          flex: 1,
          alignItems: 'center',
          justifyContent: 'center',
          gap: Space.xs,
          paddingHorizontal: Space.sm,
          borderRadius: Radius.md,
          backgroundColor: theme.danger,
          opacity: pending ? 0.5 : pressed ? PressedOpacity.surface : 1,
        })}
      >
        <Animated.View
          style={[
            {
              width: IconKey.discSm,
              height: Control.sm,
              alignItems: 'center',
              justifyContent: 'center',
              borderRadius: Radius.pill,
              backgroundColor: theme.onTint,
            },
            discStyle,
          ]}
        >
          <Icon name="heart-dislike" color={theme.danger} />
        </Animated.View>
        <Animated.View style={labelStyle}>
          <Text
            rung="caption"
            weight="heavy"
            color="onTint"
            scale="chrome"
            style={{ letterSpacing: 0.2, textAlign: 'center' }}
          >
            {translate('favorites.removeShort')}
          </Text>
        </Animated.View>
      </PlainPressable>
    </View>
  );
}
