import { clamp } from '@/ui/clamp';
import { Radius } from '@/ui/tokens';

const MAX_TILES = 5;
const COLUMNS_BY_TILE_COUNT = [1, 1, 2, 3, 2, 3];

/** Width by height of the phone's large photo: its own, but never very tall or flat. */
export function heroRatio(size?: { width: number | null; height: number | null }) {
  if (!size?.width || !size.height) return 1;
  return clamp(size.width / size.height, 0.75, 4 / 3);
}

/** The photos after the cover in rows, rounded so that they and the cover outline one block. */
export function mosaicOf<Photo>(photos: Photo[]) {
  const tiled = photos.slice(1, 1 + MAX_TILES);
  const columns = COLUMNS_BY_TILE_COUNT[tiled.length]!;
  const tiles = tiled.map((photo, place) => {
    const column = place % columns;
    const isLowest = place + columns >= tiled.length;
    const endsRow = column === columns - 1 || place === tiled.length - 1;
    const corners = {
      borderBottomLeftRadius: isLowest && column === 0 ? Radius.md : 0,
      borderBottomRightRadius: isLowest && endsRow ? Radius.md : 0,
    };
    return { photo, index: place + 1, corners };
  });
  const rows = Array.from({ length: Math.ceil(tiles.length / columns) }, (_, row) =>
    Array.from({ length: columns }, (_, column) => tiles[row * columns + column]),
  );
  return { columns, rows };
}
