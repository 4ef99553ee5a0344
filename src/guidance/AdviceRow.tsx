import { View } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { Text, type TextProps } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Space } from '@/ui/tokens';

type AdviceRowProps = Pick<TextProps, 'color' | 'leading' | 'children'> & { icon: IconName };

/** A piece of advice with its icon beside the first line. */
export function AdviceRow({ icon, ...text }: AdviceRowProps) {
  const theme = useTheme();
  return (
    <View style={{ flexDirection: 'row', alignItems: 'flex-start', gap: Space.sm }}>
      <Icon name={icon} size="sm" color={theme.sage} style={{ marginTop: Space.hair }} />
      <Text {...text} rung="label" weight="plain" style={{ flex: 1 }} />
    </View>
  );
}
