import { useState } from 'react';
import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { whenLaidOut } from '@/ui/laid-out';
import { useTheme } from '@/ui/theme';
import { Layout, Radius } from '@/ui/tokens';

/** Room above the bar's top edge for the dome that cradles the sell button. */
const TabBarOverhang = 32;

const DOME_RADIUS = 29;
const FILLET_RADIUS = 20;
// Dome and fillets touch: their centres lie 49 apart, 34 of it vertically.
const FILLET_REACH = Math.sqrt(49 ** 2 - 34 ** 2);
const JOINT_X = 20.882697312936457;
const JOINT_Y = 25.877551020408163;

function tabBarOutline(width: number, bodyHeight: number) {
  const top = TabBarOverhang;
  const corner = Radius.lg;
  const centre = width / 2;
  const bottom = top + bodyHeight;
  const arc = (radius: number, sweep: 0 | 1, x: number, y: number) =>
    `A${radius} ${radius} 0 0 ${sweep} ${x} ${y}`;
  return [
    `M0 ${top + corner}`,
    arc(corner, 1, corner, top),
    `L${centre - FILLET_REACH} ${top}`,
    arc(FILLET_RADIUS, 0, centre - JOINT_X, JOINT_Y),
    arc(DOME_RADIUS, 1, centre + JOINT_X, JOINT_Y),
    arc(FILLET_RADIUS, 0, centre + FILLET_REACH, top),
    `L${width - corner} ${top}`,
    arc(corner, 1, width, top + corner),
    `L${width} ${bottom}`,
    `L0 ${bottom}`,
    'Z',
  ].join(' ');
}

export function TabBarBackground({ containsOverhang = false }: { containsOverhang?: boolean }) {
  const theme = useTheme();
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  const bodyHeight = Math.max(0, height - (containsOverhang ? TabBarOverhang : 0));

  const onLayout = whenLaidOut((layout) =>
    setSize((size) =>
      size.width === layout.width && size.height === layout.height
        ? size
        : { width: layout.width, height: layout.height },
    ),
  );

  return (
    <View style={[Layout.fill, { pointerEvents: 'none' }]} onLayout={onLayout}>
      {width > 0 && bodyHeight > 0 && (
        <Svg
          width={width}
          height={bodyHeight + TabBarOverhang}
          style={{ position: 'absolute', left: 0, top: containsOverhang ? 0 : -TabBarOverhang }}
        >
          <Path
            d={tabBarOutline(width, bodyHeight)}
            fill={theme.chrome}
            stroke={theme.chromeBorder}
          />
        </Svg>
      )}
    </View>
  );
}
