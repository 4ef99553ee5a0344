import { View } from 'react-native';

import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Radius, Space } from '@/ui/tokens';

/** A notice across the thread, on nobody's side. */
export function ChatSystemChip({ label }: { label: string }) {
  const theme = useTheme();
  return (
    <View style={{ width: '100%', alignItems: 'center', paddingVertical: Space.xs }}>
      <View
        style={{
          maxWidth: '86%',
          paddingHorizontal: Space.md,
          paddingVertical: Space.xs,
          borderRadius: Radius.pill,
          backgroundColor: theme.backgroundElement,
        }}
      >
        <Text rung="caption" color="textSecondary" style={{ textAlign: 'center' }}>
          {label}
        </Text>
      </View>
    </View>
  );
}
