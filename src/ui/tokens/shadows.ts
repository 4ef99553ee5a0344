import { Platform, type ViewStyle } from 'react-native';

// Elevation also lifts a view over its siblings, so it serves only where box shadows aren't drawn.
const NEEDS_ELEVATION = Platform.OS === 'android' && Platform.Version < 28;

/** A box shadow: it looks the same everywhere and survives the clipping of the view's content. */
function shadow(color: string, y: number, opacity: number, blur: number, elevation: number) {
  const rgb = [1, 3, 5].map((start) => parseInt(color.slice(start, start + 2), 16)).join(', ');
  return {
    boxShadow: `0px ${y}px ${blur}px rgba(${rgb}, ${opacity})`,
    elevation: NEEDS_ELEVATION ? elevation : 0,
  };
}

export const Shadows = {
  card: shadow('#5A3214', 10, 0.09, 28, 0),
  cardHover: shadow('#5A3214', 16, 0.14, 36, 0),
  floating: shadow('#3C1E0A', 3, 0.15, 10, 4),
  control: shadow('#3C1E0A', 1, 0.2, 3, 2),
  accent: shadow('#FF3C14', 8, 0.28, 20, 6),
  /** The view that glows adds its `shadowColor`. */
  glow: {
    shadowOffset: { width: 0, height: 0 },
    shadowOpacity: 0.3,
    shadowRadius: 16,
    elevation: 6,
  },
  none: { boxShadow: [], shadowOpacity: 0, shadowRadius: 0, elevation: 0 },
  chrome: shadow('#5A3214', -8, 0.1, 28, 12),
} as const satisfies Record<string, ViewStyle>;
