import { Text, View, type ColorValue, type StyleProp, type ViewStyle } from 'react-native';

import { useTheme } from '../theme';
import { MaxFontScale, Radius, rung, Space } from '../tokens';

const MAX_SHOWN = 99;

type UnreadBadgeProps = {
  count: number;
  /** The colour of what lies behind the badge: its ring. */
  collar: ColorValue;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
};

export function UnreadBadge({ count, collar, style, accessibilityLabel }: UnreadBadgeProps) {
  const theme = useTheme();
  if (!(count > 0)) return null;

  return (
    <View
      style={[
        {
          position: 'absolute',
          minWidth: 18,
          minHeight: 18,
          paddingHorizontal: Space.xs,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: Radius.pill,
          borderWidth: 2,
          borderColor: collar,
          backgroundColor: theme.tintSolid,
          pointerEvents: 'none',
        },
        style,
      ]}
    >
      <Text
        accessibilityLabel={accessibilityLabel}
        maxFontSizeMultiplier={MaxFontScale.chrome}
        style={[rung('micro', 'heavy'), { color: theme.onTint, textAlign: 'center' }]}
      >
        {count > MAX_SHOWN ? `${MAX_SHOWN}+` : count}
      </Text>
    </View>
  );
}
