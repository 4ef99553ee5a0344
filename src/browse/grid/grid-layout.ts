import { useWindowDimensions } from 'react-native';

import { gridColumns, MaxContentWidth, Space } from '@/ui/tokens';

/** Between a cell's edge and its card, and between the grid's edge and its cells. */
export const GRID_INSET = Space.xs;

/** The list's own signal comes this many visible heights before the end. */
export const LIST_END_THRESHOLD = 2;

/** Cards are drawn this many window heights beyond what is visible. */
const DRAW_AHEAD = 1.5;

export function useGridLayout(availableWidth?: number) {
  const window = useWindowDimensions();
  const width = Math.min(availableWidth ?? window.width, MaxContentWidth);
  const columns = gridColumns(width);
  return {
    columns,
    photoDisplayWidth: width / columns - 2 * GRID_INSET,
    drawDistance: DRAW_AHEAD * window.height,
    windowHeight: window.height,
  };
}
