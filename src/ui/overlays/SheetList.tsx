import { use, useEffect, useState, type ReactElement, type ReactNode } from 'react';
import type { ScrollViewProps } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  scrollTo,
  useAnimatedReaction,
  useAnimatedRef,
  useAnimatedScrollHandler,
  useSharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { Space } from '../tokens';
import { SheetDragContext } from './sheet-drag';

const IS_WEB = process.env.EXPO_OS === 'web';

function useListProps() {
  const sheet = use(SheetDragContext);
  const unused = useSharedValue(0);
  const drag = sheet?.drag ?? unused;
  const listOffset = sheet?.listOffset ?? unused;
  const ref = useAnimatedRef<any>();
  const [isAtTop, setIsAtTop] = useState(true);

  const onScroll = useAnimatedScrollHandler(({ contentOffset }) => {
    // The finger has the sheet: the list waits at its top.
    if (!IS_WEB && drag.get() > 0) scrollTo(ref, 0, 0, false);
    else listOffset.set(contentOffset.y);
  });

  // A list that goes while it is scrolled gives the sheet back to the finger.
  useEffect(() => () => listOffset.set(0), [listOffset]);

  useAnimatedReaction(
    () => listOffset.get() <= 0,
    (isNowAtTop, wasAtTop) => {
      if (IS_WEB && isNowAtTop !== wasAtTop) scheduleOnRN(setIsAtTop, isNowAtTop);
    },
  );

  const touchAction = isAtTop ? 'pan-down' : 'pan-y';
  return {
    ref,
    onScroll,
    scrollEventThrottle: 16,
    bounces: false,
    overScrollMode: 'never' as const,
    keyboardShouldPersistTaps: 'handled' as const,
    // The browser scrolls the list, but leaves pulling it down at its top to the sheet.
    style: (IS_WEB && sheet ? { touchAction } : null) as ScrollViewProps['style'],
  };
}

export type SheetListProps = ReturnType<typeof useListProps>;

function NativeList({ list }: { list: ReactElement }) {
  const sheet = use(SheetDragContext);
  const scroll = Gesture.Native();
  if (sheet) scroll.simultaneousWithExternalGesture(sheet.pan);
  return <GestureDetector gesture={scroll}>{list}</GestureDetector>;
}

/**
 * A list in a sheet that also pulls the sheet down once it is at its top. Give the props to an
 * animated list: `<SheetList>{(props) => <Animated.FlatList {...props} … />}</SheetList>`. Any other
 * list works in a sheet as well; it only scrolls.
 */
export function SheetList({ children }: { children: (props: SheetListProps) => ReactElement }) {
  const list = children(useListProps());
  return IS_WEB ? list : <NativeList list={list} />;
}

const REACHING_OUT = {
  flexGrow: 0,
  flexShrink: 1,
  marginVertical: -Space.xs,
  marginHorizontal: -Space.lg,
} as const;
const PADDED = { gap: Space.lg, paddingVertical: Space.xs, paddingHorizontal: Space.lg };

/** A column in a sheet that scrolls once it no longer fits. */
export function SheetScrollView({ children }: { children: ReactNode }) {
  return (
    <SheetList>
      {({ style, ...listProps }) => (
        <Animated.ScrollView
          {...listProps}
          // It reaches out by what it pads: rows may scroll to the sheet's edge, and focus rings have room.
          style={[REACHING_OUT, style]}
          contentContainerStyle={PADDED}
        >
          {children}
        </Animated.ScrollView>
      )}
    </SheetList>
  );
}
