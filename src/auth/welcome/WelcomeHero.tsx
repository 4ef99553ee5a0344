import { useWindowDimensions, View } from 'react-native';

import { useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

import { ThingTile, type Thing } from '../ThingTile';
import { WelcomeIllustration } from './WelcomeIllustration';

const STAGE = { width: 288, height: 216 };
const SUN_SIZE = 200;

// In a low window the picture gives way to the buttons.
const FULL_SIZE_FROM_HEIGHT = 720;
const SMALL_SCALE = 0.72;

const THINGS: Thing[] = [
  {
    icon: 'headset-outline',
    tone: 'indigo',
    size: 48,
    tiltDegrees: -10,
    place: { top: 14, left: 4 },
  },
  { icon: 'leaf-outline', tone: 'salvia', size: 42, tiltDegrees: 8, place: { top: 140, left: 0 } },
  {
    icon: 'camera-outline',
    tone: 'ambar',
    size: 44,
    tiltDegrees: 10,
    place: { top: 4, right: 10 },
  },
  {
    icon: 'watch-outline',
    tone: 'pizarra',
    size: 46,
    tiltDegrees: -8,
    place: { top: 122, right: -6 },
  },
];

/** The drawing, among things that change hands. */
export function WelcomeHero() {
  const { tintSoft } = useTheme();
  const scale = useWindowDimensions().height < FULL_SIZE_FROM_HEIGHT ? SMALL_SCALE : 1;
  return (
    <View
      aria-hidden
      style={{
        ...STAGE,
        marginVertical: (STAGE.height * (scale - 1)) / 2,
        transform: [{ scale }],
        alignSelf: 'center',
        alignItems: 'center',
        justifyContent: 'flex-end',
        pointerEvents: 'none',
      }}
    >
      <View
        style={{
          position: 'absolute',
          top: 0,
          width: SUN_SIZE,
          height: SUN_SIZE,
          borderRadius: Radius.pill,
          backgroundColor: tintSoft,
        }}
      />
      {THINGS.map((thing) => (
        <ThingTile key={thing.icon} {...thing} />
      ))}
      <WelcomeIllustration />
    </View>
  );
}
