import { View, type ColorValue, type StyleProp, type ViewStyle } from 'react-native';

import { useHover } from '../device';
import { useTranslate } from '../i18n';
import { spoken } from '../spoken';
import { useTheme } from '../theme';
import { IconKey, PressedOpacity, Radius, Shadows, Space } from '../tokens';
import { Icon, type IconName } from './Icon';
import { PlainPressable } from './PlainPressable';
import { UnreadBadge } from './UnreadBadge';

const LOOKS = {
  accent: {
    fill: 'tint',
    hoveredFill: 'tintPressed',
    icon: 'onTint',
    hoveredIcon: 'onTint',
    shadow: Shadows.accent,
  },
  floating: {
    fill: 'floatingControl',
    hoveredFill: 'floatingControl',
    icon: 'text',
    hoveredIcon: 'tint',
    shadow: Shadows.floating,
  },
  default: {
    fill: 'backgroundElement',
    hoveredFill: 'backgroundSelected',
    icon: 'text',
    hoveredIcon: 'tint',
    shadow: null,
  },
} as const;

const SIZES = {
  md: { disc: IconKey.disc, icon: 'md' },
  sm: { disc: IconKey.discSm, icon: 'sm' },
} as const;

type IconButtonProps = {
  icon: IconName;
  onPress?: () => void;
  accessibilityLabel?: string;
  size?: keyof typeof SIZES;
  tone?: 'default' | 'accent';
  /** The look over photos and other content. */
  floating?: boolean;
  badgeCount?: number;
  showDot?: boolean;
  badgeCollarColor?: ColorValue;
  disabled?: boolean;
  movesOthers?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

export function IconButton({
  icon,
  onPress,
  accessibilityLabel,
  size = 'md',
  tone = 'default',
  floating = false,
  badgeCount = 0,
  showDot = false,
  badgeCollarColor,
  disabled = false,
  movesOthers,
  style,
  testID,
}: IconButtonProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { isHovered, hoverProps } = useHover();
  const look = LOOKS[tone === 'accent' && !disabled ? 'accent' : floating ? 'floating' : 'default'];
  const { disc, icon: iconSize } = SIZES[size];
  const looksHovered = isHovered && !disabled;
  const iconColor = disabled
    ? theme.textPlaceholder
    : theme[looksHovered ? look.hoveredIcon : look.icon];

  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={spoken(
        accessibilityLabel,
        badgeCount > 0 && translate('notifications.unread', { count: badgeCount }),
      )}
      aria-disabled={disabled}
      disabled={disabled}
      movesOthers={movesOthers}
      onPress={onPress}
      testID={testID}
      style={({ pressed }) => [
        {
          width: IconKey.target,
          height: IconKey.target,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: Radius.pill,
          opacity: pressed ? PressedOpacity.control : 1,
        },
        style,
      ]}
    >
      <View
        style={[
          {
            width: disc,
            height: disc,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: Radius.pill,
            backgroundColor: theme[looksHovered ? look.hoveredFill : look.fill],
            pointerEvents: 'none',
          },
          look.shadow,
        ]}
      >
        <Icon name={icon} size={iconSize} color={iconColor} />
      </View>
      {badgeCount > 0 ? (
        <UnreadBadge
          count={badgeCount}
          collar={badgeCollarColor ?? theme.background}
          style={{ top: -2, right: -2 }}
        />
      ) : (
        showDot && (
          <View
            style={{
              position: 'absolute',
              top: 10,
              right: 10,
              width: Space.sm,
              height: Space.sm,
              borderRadius: Radius.pill,
              backgroundColor: theme.tint,
              pointerEvents: 'none',
            }}
          />
        )
      )}
    </PlainPressable>
  );
}
