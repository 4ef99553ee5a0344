import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Space } from '@/ui/tokens';

const BACK_STROKE =
  'M3 6.5C20 3.5 38 6 56 4.2S86 3.4 98.5 2.5L97 12.5L99 24.5C82 27.5 64 25.5 46 27.5S15 28 1 29.5L3.5 18Z';
const FRONT_STROKE =
  'M0.5 13C18 10.5 36 13 54 11.2S84 11.5 100 9.5L97.5 19L98 28C80 30.5 62 28.2 44 30S18 30.2 5 31.5L3 22Z';

/** A word marked by two passes of a highlighter. It keeps to the right end of its row. */
export function ConditionHighlight({ label }: { label: string }) {
  const { markerHighlight } = useTheme();
  return (
    <View
      style={{
        flexShrink: 0,
        justifyContent: 'center',
        minHeight: Control.xs,
        marginLeft: 'auto',
        paddingHorizontal: Space.md,
        paddingVertical: Space.xs,
      }}
    >
      <View aria-hidden style={[Layout.fill, { pointerEvents: 'none' }]}>
        <Svg width="100%" height="100%" viewBox="0 0 100 32" preserveAspectRatio="none">
          <Path d={BACK_STROKE} fill={markerHighlight} opacity={0.82} />
          <Path d={FRONT_STROKE} fill={markerHighlight} opacity={0.46} />
        </Svg>
      </View>
      <Text rung="bodySmall" weight="heavy" color="onMarkerHighlight" scale="chrome">
        {label}
      </Text>
    </View>
  );
}
