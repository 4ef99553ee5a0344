import { View } from 'react-native';

import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Layout, Space } from '@/ui/tokens';

export function DayDivider({ label }: { label: string }) {
  const theme = useTheme();
  const line = <View style={{ flex: 1, height: 1, backgroundColor: theme.border }} />;
  return (
    <View style={[Layout.row2, { paddingVertical: Space.sm }]}>
      {line}
      <Text
        rung="micro"
        color="textSecondary"
        style={{ letterSpacing: 0.6, textTransform: 'uppercase' }}
      >
        {label}
      </Text>
      {line}
    </View>
  );
}
