import { Layout, LayoutSpacing, Space } from '@/ui/tokens';

/** The entry and the results share it, so that the field stays in place from one to the other. */
export const SEARCH_ROW = {
  ...Layout.row2,
  padding: Space.sm,
  paddingRight: LayoutSpacing.pageGutter,
} as const;
