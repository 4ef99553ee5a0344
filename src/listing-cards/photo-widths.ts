import { Space } from '@/ui/tokens';

export const TILE_GAP = 3;

/** How wide the listing page draws its photos: the large one, and a tile of the gallery. */
export function detailPhotoWidths(windowWidth: number, isDesktop: boolean) {
  if (isDesktop) return { hero: 600, tile: 88 };
  const hero = windowWidth - 2 * Space.lg;
  return { hero, tile: (hero - 2 * TILE_GAP) / 3 };
}
