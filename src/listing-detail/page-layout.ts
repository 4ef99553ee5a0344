import type { ViewStyle } from 'react-native';

import { Layout, Space } from '@/ui/tokens';

export const HEADING_SIZE = 16;

/** The two lines of the seller's strip. */
export const STRIP_TEXT_HEIGHT = 36;

/** The frame that the page and its skeleton share, so that nothing moves when one replaces the other. */
export const PageLayout = {
  band: { ...Layout.contentBand, paddingHorizontal: Space.lg },
  columns: {
    ...Layout.contentBand,
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: Space.xxxl,
    paddingHorizontal: Space.lg,
    paddingTop: Space.xxl,
  },
  left: { flex: 1.15, minWidth: 0 },
  right: { flex: 0.85, minWidth: 0 },
  body: { paddingHorizontal: Space.lg, paddingBottom: Space.xl },
  strip: {
    ...Layout.row2,
    minHeight: STRIP_TEXT_HEIGHT + 2 * Space.md + 1,
    paddingHorizontal: Space.lg,
    paddingVertical: Space.md,
    borderBottomWidth: 1,
  },
} as const satisfies Record<string, ViewStyle>;
