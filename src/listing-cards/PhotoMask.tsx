import { View } from 'react-native';

import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

type PhotoMaskProps = { label: string; size?: 'sm' | 'md' };

/** Darkens a photo and says why. */
export function PhotoMask({ label, size = 'sm' }: PhotoMaskProps) {
  const theme = useTheme();
  return (
    <View style={[Layout.fillCentered, { backgroundColor: theme.soldOverlay }]}>
      <View
        style={{
          paddingHorizontal: Space.md,
          paddingVertical: Space.xs,
          borderRadius: Radius.pill,
          backgroundColor: theme.surface,
        }}
      >
        <Text rung={size === 'sm' ? 'micro' : 'label'} weight="heavy" scale="chrome">
          {label}
        </Text>
      </View>
    </View>
  );
}
