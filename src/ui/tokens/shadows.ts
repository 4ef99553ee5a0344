import type { ViewStyle } from 'react-native';

type Shadow = Pick<
  ViewStyle,
  'shadowColor' | 'shadowOffset' | 'shadowOpacity' | 'shadowRadius' | 'elevation'
>;

function shadow(
  shadowColor: string | undefined,
  y: number,
  shadowOpacity: number,
  shadowRadius: number,
  elevation: number,
): Shadow {
  return {
    ...(shadowColor ? { shadowColor } : null),
    shadowOffset: { width: 0, height: y },
    shadowOpacity,
    shadowRadius,
    elevation,
  };
}

export const Shadows = {
  card: shadow('#5A3214', 10, 0.09, 28, 0),
  cardHover: shadow('#5A3214', 16, 0.14, 36, 0),
  floating: shadow('#3C1E0A', 3, 0.15, 10, 4),
  control: shadow('#3C1E0A', 1, 0.2, 3, 2),
  accent: shadow('#FF3C14', 8, 0.28, 20, 6),
  /** The view that glows sets the shadow colour. */
  glow: shadow(undefined, 0, 0.3, 16, 6),
  none: { shadowOpacity: 0, shadowRadius: 0, elevation: 0 },
  chrome: shadow('#5A3214', -8, 0.1, 28, 12),
} as const satisfies Record<string, Shadow>;
