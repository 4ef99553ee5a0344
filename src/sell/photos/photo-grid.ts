import { MAX_LISTING_PHOTOS } from '@/data/media/local-image';

const GAP = 10;

type Place = [column: number, row: number];

/** Where the slots after the cover lie, which takes the first two columns of two rows. */
// prettier-ignore
const SLOTS: Record<'narrow' | 'wide', Place[]> = {
  narrow: [[2, 0], [2, 1], [0, 2], [1, 2], [2, 2]],
  wide: [[2, 0], [3, 0], [4, 0], [2, 1], [3, 1]],
};

type GridCell = {
  /** 0 is the cover. */
  index: number;
  content: 'photo' | 'hero' | 'slot' | 'mini';
  size: number;
  left: number;
  top: number;
};

/** The cells that hold something, for this many photos. */
export function photoGrid(count: number, width: number, isWide: boolean) {
  const columns = isWide ? 5 : 3;
  const side = (width - (columns - 1) * GAP) / columns;
  const step = side + GAP;
  const cover = { index: 0, size: side + step, left: 0, top: 0 };
  const cells: GridCell[] = [{ ...cover, content: count > 0 ? 'photo' : 'hero' }];

  SLOTS[isWide ? 'wide' : 'narrow'].forEach(([column, row], at) => {
    const index = at + 1;
    const cell = { index, size: side, left: column * step, top: row * step };
    if (index < count) cells.push({ ...cell, content: 'photo' });
    else if (count === 0 && column === 2 && row < 2) cells.push({ ...cell, content: 'mini' });
    else if (index === count && count < MAX_LISTING_PHOTOS)
      cells.push({ ...cell, content: 'slot' });
  });
  return { cells, height: Math.max(...cells.map(({ top, size }) => top + size)) };
}
