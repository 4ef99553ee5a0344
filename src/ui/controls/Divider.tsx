import { StyleSheet, View } from 'react-native';

import { useTheme } from '../theme';

/** A hairline between rows. `inset` moves its left end in, past an icon or avatar. */
export function Divider({ inset = 0 }: { inset?: number }) {
  const theme = useTheme();
  return (
    <View
      style={{
        height: StyleSheet.hairlineWidth,
        marginLeft: inset,
        backgroundColor: theme.border,
      }}
    />
  );
}
