import type { ViewStyle } from 'react-native';

import type { Palette } from '@/ui/tokens';

/** How far the halo reaches beyond the photo. */
export const AI_PHOTO_HALO_PAD = 20;
export const AI_PHOTO_HALO_SPIN_MS = 2400;
export const AI_PHOTO_HALO_EXIT_MS = 220;
export const AI_PHOTO_HALO_RING_EXIT_MS = 170;
export const AI_PHOTO_HALO_GLOW_OPACITY = { light: 0.32, dark: 0.44 } as const;

export const GLOW = { width: 10, blur: 12 } as const;
export const RING = { width: 3.5, opacity: 0.92 } as const;

export const HALO_STOPS = [0, 0.2, 0.4, 0.58, 0.8, 1];
export const haloColors = ({ tint, gold, aiHaloViolet }: Palette) => [
  tint,
  gold,
  aiHaloViolet,
  tint,
  gold,
  tint,
];

/** A square around a photo of this side, reaching out by `reach`. */
export const around = (size: number, reach: number): ViewStyle => ({
  position: 'absolute',
  top: -reach,
  left: -reach,
  width: size + 2 * reach,
  height: size + 2 * reach,
  pointerEvents: 'none',
});

export type AiPhotoHaloSurfaceProps = { active: boolean; size: number; onExited: () => void };
