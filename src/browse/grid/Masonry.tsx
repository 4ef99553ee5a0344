import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import type { Ref } from 'react';
import { useWindowDimensions, type ViewStyle } from 'react-native';

import { Layout } from '@/ui/tokens';

import { GRID_INSET } from './grid-layout';

/** The list's own signal comes this many visible heights before the end. */
const END_THRESHOLD = 2;

/** Cards are drawn this many window heights beyond what is visible. */
const DRAW_AHEAD = 1.5;

const keyOf = ({ id }: { id: string }) => id;

type MasonryProps<Row> = FlashListProps<Row> & {
  ref?: Ref<FlashListRef<Row>>;
  numColumns: number;
  contentContainerStyle?: ViewStyle;
};

/** Recycled cells in centred columns; the space beside them scrolls as well. */
export function Masonry<Row extends { id: string }>({
  contentContainerStyle,
  ...list
}: MasonryProps<Row>) {
  const { height } = useWindowDimensions();
  return (
    <FlashList
      {...list}
      key={list.numColumns}
      testID="listing-grid"
      masonry
      // Else the first tap in a sheet that the header opens would only put the keyboard away.
      keyboardShouldPersistTaps="handled"
      keyExtractor={keyOf}
      drawDistance={DRAW_AHEAD * height}
      onEndReachedThreshold={END_THRESHOLD}
      maintainVisibleContentPosition={{ disabled: true }}
      contentContainerStyle={{
        ...Layout.contentBand,
        paddingHorizontal: GRID_INSET,
        ...contentContainerStyle,
      }}
    />
  );
}
