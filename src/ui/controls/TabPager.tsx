import { useEffect, useRef, useState, type ReactNode } from 'react';
import {
  View,
  type LayoutChangeEvent,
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
import { scheduleOnRN } from 'react-native-worklets';

import { hapticTap, useReduceMotion } from '../device';
import { isAtPage, offsetForIndex, pageIndexFromOffset, pageProgressFromOffset } from './tab-pages';

export { offsetForIndex, pageIndexFromOffset, pageProgressFromOffset } from './tab-pages';

// Browsers send no events for the end of a drag or of its momentum.
const IS_WEB = process.env.EXPO_OS === 'web';
const SETTLE_MS = 120;

type Size = { width: number; height: number };

/** One page. In the browser a hidden one also keeps out the Tab key, which would scroll to it. */
function Page({
  size,
  isHidden,
  children,
}: {
  size: Size;
  isHidden: boolean;
  children: ReactNode;
}) {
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
      {children}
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

  const currentIndex = Math.max(0, values.indexOf(value));
  const reportedIndex = useRef(currentIndex);
  const placedWidth = useRef(0);
  const settleTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => () => clearTimeout(settleTimer.current), []);

  useEffect(() => {
    if (size.width <= 0) return;
    const isResized = size.width !== placedWidth.current;
    placedWidth.current = size.width;
    if (!isResized && reportedIndex.current === currentIndex) return;

    // Noted first, so that the scroll that starts here isn't taken for a swipe.
    reportedIndex.current = currentIndex;
    if (isResized) progress.set(currentIndex);
    scrollView.current?.scrollTo({
      x: offsetForIndex(currentIndex, size.width),
      animated: !isResized && !reduceMotion,
    });
  }, [currentIndex, progress, reduceMotion, size.width, scrollView]);

  function measure({ nativeEvent }: LayoutChangeEvent) {
    const { width, height } = nativeEvent.layout;
    pageWidth.set(width);
    if (width !== size.width || height !== size.height) setSize({ width, height });
  }

  function settle(x: number, width: number) {
    const index = pageIndexFromOffset(x, width, values.length);
    const settled = values[index];
    if (index === reportedIndex.current || settled === undefined) return;
    reportedIndex.current = index;
    hapticTap();
    onChange(settled);
  }

  const latestSettle = useRef(settle);
  useEffect(() => {
    latestSettle.current = settle;
  });

  function settleSoon(x: number, width: number) {
    clearTimeout(settleTimer.current);
    settleTimer.current = setTimeout(() => {
      // Between two pages a finger is resting on the screen.
      if (isAtPage(x, width)) latestSettle.current(x, width);
    }, SETTLE_MS);
  }

  const onScroll = useAnimatedScrollHandler(({ contentOffset }) => {
    const width = pageWidth.get();
    progress.set(pageProgressFromOffset(contentOffset.x, width, values.length));
    if (IS_WEB) scheduleOnRN(settleSoon, contentOffset.x, width);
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
    <View onLayout={measure} style={[{ flex: 1 }, style]}>
      {size.width > 0 && (
        <Animated.ScrollView
          ref={scrollView}
          horizontal
          pagingEnabled
          directionalLockEnabled
          showsHorizontalScrollIndicator={false}
          scrollEnabled={values.length > 1}
          scrollEventThrottle={16}
          onScroll={onScroll}
          onMomentumScrollEnd={settleNow}
          onScrollEndDrag={settleAtPage}
        >
          {values.map((entry, index) => (
            <Page key={entry} size={size} isHidden={index !== currentIndex}>
              {children(entry, index)}
            </Page>
          ))}
        </Animated.ScrollView>
      )}
    </View>
  );
}
