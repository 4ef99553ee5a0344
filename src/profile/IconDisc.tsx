import { View } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

/** A small glyph on a softly tinted disc, at the start of a row. */
export function IconDisc({ icon, size }: { icon: IconName; size: number }) {
  const theme = useTheme();
  return (
    <View
      style={{
        width: size,
        height: size,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: Radius.pill,
        backgroundColor: theme.tintSoft,
      }}
    >
      <Icon name={icon} size="sm" color={theme.onTintSoft} />
    </View>
  );
}
