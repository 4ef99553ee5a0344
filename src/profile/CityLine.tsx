import { View, type StyleProp, type ViewStyle } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Layout } from '@/ui/tokens';

/** Where a person lives, behind a pin. */
export function CityLine({ label, style }: { label: string; style?: StyleProp<ViewStyle> }) {
  const theme = useTheme();
  return (
    <View style={[Layout.row1, { flexShrink: 1 }, style]}>
      <Icon name="location-outline" size="xs" color={theme.tint} />
      <Text rung="label" color="textSecondary" scale="chrome" style={{ flexShrink: 1 }}>
        {label}
      </Text>
    </View>
  );
}
