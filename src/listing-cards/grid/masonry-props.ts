import type { ReactElement, Ref } from 'react';
import type { ScrollViewProps, ViewStyle } from 'react-native';

import { Layout } from '@/ui/tokens';
import type { ScrolledList } from '@/ui/useScrollMemory';

import { GRID_INSET } from './grid-layout';

/** The list's own signal comes this many visible heights before the end. */
export const END_THRESHOLD = 2;

/** Cards are drawn this many window heights beyond what is visible. */
export const DRAW_AHEAD = 1.5;

export const CONTENT_STYLE = { ...Layout.contentBand, paddingHorizontal: GRID_INSET };

export type Identified = { id: string };

export type MasonryHandle = ScrolledList & {
  /** How many visible heights of cells lie below the view; without a view, endlessly many. */
  heightsBelow: () => number;
};

export type MasonryProps<Row> = Pick<
  ScrollViewProps,
  | 'contentOffset'
  | 'scrollEnabled'
  | 'scrollEventThrottle'
  | 'onScroll'
  | 'onScrollBeginDrag'
  | 'refreshControl'
> & {
  ref?: Ref<MasonryHandle>;
  data: Row[];
  numColumns: number;
  renderItem: (cell: { item: Row; extraData?: unknown }) => ReactElement;
  extraData?: unknown;
  onEndReached?: () => void;
  contentContainerStyle?: ViewStyle;
  ListHeaderComponent?: ReactElement;
  ListEmptyComponent?: ReactElement;
  ListFooterComponent?: ReactElement;
};
