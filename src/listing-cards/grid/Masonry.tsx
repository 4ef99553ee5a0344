import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { useImperativeHandle, useRef } from 'react';
import { useWindowDimensions } from 'react-native';

import {
  CONTENT_STYLE,
  DRAW_AHEAD,
  END_THRESHOLD,
  type Identified,
  type MasonryProps,
} from './masonry-props';

const keyOf = ({ id }: Identified) => id;

function heightsBelow<Row>(list: FlashListRef<Row> | null) {
  const height = list?.getWindowSize().height;
  if (!list || !height) return Infinity;
  const end = list.getFirstItemOffset() + list.getChildContainerDimensions().height;
  return (end - list.getAbsoluteLastScrollOffset() - height) / height;
}

/** Recycled cells in centred columns; the space beside them scrolls as well. */
export function Masonry<Row extends Identified>({
  ref,
  contentContainerStyle,
  ...props
}: MasonryProps<Row>) {
  const list = useRef<FlashListRef<Row>>(null);
  const { height } = useWindowDimensions();

  useImperativeHandle(ref, () => ({
    getAbsoluteLastScrollOffset: () => list.current?.getAbsoluteLastScrollOffset() ?? 0,
    getFirstItemOffset: () => list.current?.getFirstItemOffset() ?? 0,
    heightsBelow: () => heightsBelow(list.current),
    scrollToOffset: (target) => list.current?.scrollToOffset(target),
  }));

  return (
    <FlashList
      {...props}
      ref={list}
      key={props.numColumns}
      testID="listing-grid"
      masonry
      // It also gets the taps in a sheet that its header opens, and would spend one on the keyboard.
      keyboardShouldPersistTaps="handled"
      keyExtractor={keyOf}
      drawDistance={DRAW_AHEAD * height}
      onEndReachedThreshold={END_THRESHOLD}
      maintainVisibleContentPosition={{ disabled: true }}
      contentContainerStyle={{ ...CONTENT_STYLE, ...contentContainerStyle }}
    />
  );
}
