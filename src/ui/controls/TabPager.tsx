import { useEffect, useRef, useState, type ReactNode } from 'react';
import {
  View,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import Animated, {
  useAnimatedRef,
  useAnimatedScrollHandler,
  useSharedValue,
  type SharedValue,
} from 'react-native-reanimated';

import { hapticTap, useReduceMotion } from '../device';
import { whenLaidOut } from '../laid-out';
import { isAtPage, offsetForIndex, pageIndexFromOffset, pageProgressFromOffset } from './tab-pages';
import { useBrowserScrollRest } from './useBrowserScrollRest';

export { pageIndexFromOffset, pageProgressFromOffset } from './tab-pages';

const IS_WEB = process.env.EXPO_OS === 'web';

type Size = { width: number; height: number };

type PageProps<Value> = {
  entry: Value;
  index: number;
  size: Size;
  isHidden: boolean;
  /** Called here, so that a page that is hidden or shown keeps its content as it is. */
  build: (entry: Value, index: number) => ReactNode;
};

/** One page. In the browser a hidden one also keeps out the Tab key, which would scroll to it. */
function Page<Value>({ entry, index, size, isHidden, build }: PageProps<Value>) {
  const ref = useRef<View>(null);
  useEffect(() => {
    if (IS_WEB && ref.current) (ref.current as unknown as HTMLElement).inert = isHidden;
  }, [isHidden]);

  return (
    <View
      ref={ref}
      aria-hidden={isHidden}
      importantForAccessibility={isHidden ? 'no-hide-descendants' : 'auto'}
      style={[size, IS_WEB && { flex: 1 }]}
    >
      {build(entry, index)}
    </View>
  );
}

type TabPagerProps<Value extends string> = {
  values: readonly Value[];
  value: Value;
  onChange: (value: Value) => void;
  /** Receives the position in pages while the pager scrolls; the tabs above follow it. */
  progress?: SharedValue<number>;
  children: (value: Value, index: number) => ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** Full-size pages side by side, one swipe apart. */
export function TabPager<Value extends string>({
  values,
  value,
  onChange,
  progress: givenProgress,
  children,
  style,
}: TabPagerProps<Value>) {
  const reduceMotion = useReduceMotion();
  const scrollView = useAnimatedRef<Animated.ScrollView>();
  const [size, setSize] = useState<Size>({ width: 0, height: 0 });
  const pageWidth = useSharedValue(0);
  const ownProgress = useSharedValue(0);
  const progress = givenProgress ?? ownProgress;

  const count = values.length;
  const currentIndex = Math.max(0, values.indexOf(value));
  const reportedIndex = useRef(currentIndex);
  const placedWidth = useRef(0);
  const laidOutWidth = useRef(0);
  const isTurningItself = useRef(false);

  useEffect(() => {
    if (size.width <= 0) return;
    const isResized = size.width !== placedWidth.current;
    placedWidth.current = size.width;
    if (!isResized && reportedIndex.current === currentIndex) return;

    // Noted first, so that the scroll that starts here isn't taken for a swipe.
    reportedIndex.current = currentIndex;
    isTurningItself.current = true;
    if (isResized) progress.set(currentIndex);
    scrollView.current?.scrollTo({
      x: offsetForIndex(currentIndex, size.width),
      animated: !isResized && !reduceMotion,
    });
  }, [currentIndex, progress, reduceMotion, size.width, scrollView]);

  const measure = whenLaidOut(({ width, height }) => {
    pageWidth.set(width);
    if (width !== size.width || height !== size.height) setSize({ width, height });
  });

  // A scroll that comes before the pages have their new size ends short of its page.
  function returnToPage(contentWidth: number) {
    if (contentWidth === laidOutWidth.current) return;
    laidOutWidth.current = contentWidth;
    scrollView.current?.scrollTo({
      x: offsetForIndex(reportedIndex.current, size.width),
      animated: false,
    });
  }

  function settle(x: number, width: number) {
    const index = pageIndexFromOffset(x, width, count);
    const settled = values[index];
    if (index === reportedIndex.current || settled === undefined) return;
    reportedIndex.current = index;
    hapticTap();
    onChange(settled);
  }

  const frame = useBrowserScrollRest({
    onTouched() {
      isTurningItself.current = false;
    },
    onRest(x) {
      // A busy browser pauses the pager's own scroll; between two pages a finger is resting.
      if (!isTurningItself.current && isAtPage(x, size.width)) settle(x, size.width);
    },
  });

  const onScroll = useAnimatedScrollHandler(({ contentOffset }) => {
    progress.set(pageProgressFromOffset(contentOffset.x, pageWidth.get(), count));
  });

  function settleNow({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    settle(nativeEvent.contentOffset.x, nativeEvent.layoutMeasurement.width);
  }

  // A drag that ends exactly on a page brings no momentum.
  function settleAtPage(event: NativeSyntheticEvent<NativeScrollEvent>) {
    const { contentOffset, layoutMeasurement } = event.nativeEvent;
    if (layoutMeasurement.width > 0 && contentOffset.x % layoutMeasurement.width === 0) {
      settleNow(event);
    }
  }

  return (
    <View ref={frame} onLayout={measure} style={[{ flex: 1 }, style]}>
      {size.width > 0 && (
        <Animated.ScrollView
          ref={scrollView}
          horizontal
          pagingEnabled
          directionalLockEnabled
          showsHorizontalScrollIndicator={false}
          scrollEnabled={count > 1}
          scrollEventThrottle={16}
          onContentSizeChange={returnToPage}
          onScroll={onScroll}
          onMomentumScrollEnd={settleNow}
          onScrollEndDrag={settleAtPage}
        >
          {values.map((entry, index) => (
            <Page
              key={entry}
              entry={entry}
              index={index}
              size={size}
              isHidden={index !== currentIndex}
              build={children}
            />
          ))}
        </Animated.ScrollView>
      )}
    </View>
  );
}
