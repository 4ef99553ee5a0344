import { useWindowDimensions } from 'react-native';

import { gridColumns, MaxContentWidth, Space } from '@/ui/tokens';

/** Between a cell's edge and its card, and between the grid's edge and its cells. */
export const GRID_INSET = Space.xs;

export function useGridLayout(availableWidth?: number) {
  const { width: windowWidth } = useWindowDimensions();
  const width = Math.min(availableWidth ?? windowWidth, MaxContentWidth);
  const columns = gridColumns(width);
  return { width, columns, photoDisplayWidth: width / columns - 2 * GRID_INSET };
}
