import {
  BlurMask,
  Canvas,
  Group,
  RoundedRect,
  SweepGradient,
  vec,
} from '@shopify/react-native-skia';
import { View } from 'react-native';
import { useDerivedValue } from 'react-native-reanimated';

import { useResolvedColorScheme, useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

import {
  AI_PHOTO_HALO_GLOW_OPACITY,
  AI_PHOTO_HALO_PAD as PAD,
  around,
  GLOW,
  HALO_STOPS,
  haloColors,
  RING,
  type AiPhotoHaloSurfaceProps,
} from './halo';
import { useHaloMotion } from './useHaloMotion';

export function AiPhotoHaloSurface({ active, size, onExited }: AiPhotoHaloSurfaceProps) {
  const colors = haloColors(useTheme());
  const glowOpacity = AI_PHOTO_HALO_GLOW_OPACITY[useResolvedColorScheme()];
  const { glow, ring, degrees } = useHaloMotion(active, onExited);
  // Moving the gradient's start would leave a wedge of plain colour before it.
  const turn = useDerivedValue(() => [{ rotate: (degrees.get() * Math.PI) / 180 }]);

  const centre = vec(PAD + size / 2, PAD + size / 2);
  const outline = { x: PAD, y: PAD, width: size, height: size, r: Radius.md };
  const gradient = (
    <SweepGradient
      c={centre}
      origin={centre}
      transform={turn}
      colors={colors}
      positions={HALO_STOPS}
    />
  );

  return (
    <View aria-hidden style={around(size, PAD)}>
      <Canvas style={{ flex: 1 }}>
        <Group opacity={glow}>
          <RoundedRect {...outline} style="stroke" strokeWidth={GLOW.width} opacity={glowOpacity}>
            {gradient}
            <BlurMask blur={GLOW.blur} style="normal" />
          </RoundedRect>
        </Group>
        <Group opacity={ring}>
          <RoundedRect {...outline} style="stroke" strokeWidth={RING.width} opacity={RING.opacity}>
            {gradient}
          </RoundedRect>
        </Group>
      </Canvas>
    </View>
  );
}
