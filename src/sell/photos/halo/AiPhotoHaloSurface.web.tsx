import { View } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { useResolvedColorScheme, useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

import {
  AI_PHOTO_HALO_GLOW_OPACITY,
  around,
  GLOW,
  HALO_STOPS,
  haloColors,
  RING,
  type AiPhotoHaloSurfaceProps,
} from './halo';
import { useHaloMotion } from './useHaloMotion';

type LayerProps = {
  size: number;
  strokeWidth: number;
  opacity: number;
  fade: SharedValue<number>;
  degrees: SharedValue<number>;
  blur?: number;
};

/** A wheel of colours that turns behind a rounded window; the photo covers all but its rim. */
function Layer({ size, strokeWidth, opacity, fade, degrees, blur }: LayerProps) {
  const stops = haloColors(useTheme()).map((color, at) => `${color} ${HALO_STOPS[at]}turn`);
  const faded = useAnimatedStyle(() => ({ opacity: fade.get() * opacity }));
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${degrees.get()}deg` }] }));
  const reach = strokeWidth / 2;
  const wheel = { backgroundImage: `conic-gradient(from 90deg, ${stops.join()})` } as object;

  return (
    <Animated.View
      style={[
        around(size, reach),
        { overflow: 'hidden', borderRadius: Radius.md + reach },
        blur !== undefined && { filter: `blur(${blur}px)` },
        faded,
      ]}
    >
      <Animated.View style={[around(size + strokeWidth, size / 4), wheel, turned]} />
    </Animated.View>
  );
}

/** The browser draws it by itself: the drawing engine is megabytes. */
export function AiPhotoHaloSurface({ active, size, onExited }: AiPhotoHaloSurfaceProps) {
  const glowOpacity = AI_PHOTO_HALO_GLOW_OPACITY[useResolvedColorScheme()];
  const { glow, ring, degrees } = useHaloMotion(active, onExited);
  const both = { size, degrees };
  return (
    <View aria-hidden testID="ai-photo-halo" style={around(size, 0)}>
      <Layer
        {...both}
        strokeWidth={GLOW.width}
        blur={GLOW.blur}
        opacity={glowOpacity}
        fade={glow}
      />
      <Layer {...both} strokeWidth={RING.width} opacity={RING.opacity} fade={ring} />
    </View>
  );
}
