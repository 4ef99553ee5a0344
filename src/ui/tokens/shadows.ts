import type { ViewStyle } from 'react-native';

type Shadow = Pick<
  ViewStyle,
  'shadowColor' | 'shadowOffset' | 'shadowOpacity' | 'shadowRadius' | 'elevation' | 'boxShadow'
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

/** Has no elevation, which would leave Android without it, and survives the clipping of a card's content on iOS. */
function cardShadow(y: number, opacity: number, blur: number): Shadow {
  return { boxShadow: `0px ${y}px ${blur}px rgba(90, 50, 20, ${opacity})`, elevation: 0 };
}

export const Shadows = {
  card: cardShadow(10, 0.09, 28),
  cardHover: cardShadow(16, 0.14, 36),
  floating: shadow('#3C1E0A', 3, 0.15, 10, 4),
  control: shadow('#3C1E0A', 1, 0.2, 3, 2),
  accent: shadow('#FF3C14', 8, 0.28, 20, 6),
  /** The view that glows sets the shadow colour. */
  glow: shadow(undefined, 0, 0.3, 16, 6),
  none: { boxShadow: [], shadowOpacity: 0, shadowRadius: 0, elevation: 0 },
  chrome: shadow('#5A3214', -8, 0.1, 28, 12),
} as const satisfies Record<string, Shadow>;
