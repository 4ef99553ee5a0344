import {
  Children,
  isValidElement,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
  type ReactNode,
  type Ref,
} from 'react';
import { KeyboardAvoidingView, Platform, ScrollView, View } from 'react-native';

import {
  useIsDesktop,
  useKeyboardInset,
  useKeyboardOffset,
  useReduceMotion,
  useTabBarHeight,
} from '@/ui/device';
import { useTheme } from '@/ui/theme';
import { LayoutSpacing, Space } from '@/ui/tokens';

import { FORM_COLUMN } from './column';

const FIRST_ROWS = 2;
const NEXT_ROW_MS = 80;
/** Where a row is brought to: 0 is the top of the view, 1 its bottom. */
const VIEW_POSITION = 0.08;
const IS_WEB = Platform.OS === 'web';

/** A child's own key, without what React puts before it, or else its position. */
const sectionKeyOf = (row: ReactNode, position: number) =>
  (isValidElement(row) && row.key?.match(/\$(.+)$/)?.[1]) || String(position);

export type ListingFormShellHandle = { scrollToSection: (key: string) => void };

type ListingFormShellProps = {
  ref: Ref<ListingFormShellHandle>;
  /** Nothing can be changed while a save runs: it would not be saved. */
  locked: boolean;
  bar: ReactNode;
  children: ReactNode;
};

/** The form's rows, which come one after the other and then stay: they hold the seller's work. */
export function ListingFormShell({ ref, locked, bar, children }: ListingFormShellProps) {
  const { canvas } = useTheme();
  const isDesktop = useIsDesktop();
  const barHeight = useTabBarHeight();
  const reduceMotion = useReduceMotion();
  const { containerRef, onLayout, offset } = useKeyboardOffset();
  const isKeyboardUp = useKeyboardInset() > 0;
  const scrollView = useRef<ScrollView>(null);
  const column = useRef<View>(null);
  const rowViews = useRef(new Map<string, View | null>());
  const viewHeight = useRef(0);
  const [shownCount, setShownCount] = useState(FIRST_ROWS);
  const [scrollRequest, setScrollRequest] = useState<{ key: string; animated: boolean }>();

  const rows = Children.toArray(children);
  if (shownCount >= rows.length && shownCount !== Infinity) setShownCount(Infinity);

  useEffect(() => {
    if (shownCount === Infinity) return;
    // A request to scroll shows all of them at once, also when it comes beside this.
    const timer = setTimeout(() => setShownCount((count) => count + 1), NEXT_ROW_MS);
    return () => clearTimeout(timer);
  }, [shownCount]);

  useImperativeHandle(ref, () => ({
    scrollToSection(key) {
      setShownCount(Infinity);
      // The form's end changes with a failure, and a browser may give up a slow way there.
      setScrollRequest({ key, animated: !reduceMotion && key !== 'server-error' });
    },
  }));

  // Measured when asked: a browser tells of a row's new size, but not of its new place.
  useEffect(() => {
    if (!scrollRequest || !column.current) return;
    const { key, animated } = scrollRequest;
    rowViews.current.get(key)?.measureLayout(column.current, (_x, top, _width, height) => {
      const y = top - VIEW_POSITION * Math.max(0, viewHeight.current - height);
      scrollView.current?.scrollTo({ y: Math.max(0, y), animated });
    });
  }, [scrollRequest]);

  return (
    <View
      ref={containerRef}
      onLayout={onLayout}
      collapsable={false}
      style={{ flex: 1, backgroundColor: canvas }}
    >
      {/* iOS makes room in the scroll view itself; Android's window doesn't shrink for the keyboard. */}
      <KeyboardAvoidingView
        behavior="padding"
        enabled={Platform.OS === 'android' && isKeyboardUp}
        keyboardVerticalOffset={offset}
        style={{ flex: 1 }}
      >
        <ScrollView
          ref={scrollView}
          testID="listing-form"
          automaticallyAdjustKeyboardInsets
          keyboardShouldPersistTaps="handled"
          // A browser would take the focus away whenever it scrolls a growing text into view.
          keyboardDismissMode={IS_WEB ? 'none' : 'on-drag'}
          onLayout={({ nativeEvent }) => (viewHeight.current = nativeEvent.layout.height)}
          style={IS_WEB && !isDesktop && ({ scrollPaddingBottom: barHeight + Space.xxl } as object)}
        >
          <View
            ref={column}
            collapsable={false}
            style={[
              FORM_COLUMN,
              isDesktop
                ? { marginTop: LayoutSpacing.pageGutter, paddingBottom: Space.xxl }
                : { paddingBottom: barHeight + Space.xxl + Space.lg },
            ]}
          >
            {rows.slice(0, shownCount).map((row, position) => {
              const key = sectionKeyOf(row, position);
              return (
                <View
                  key={key}
                  ref={(view) => void rowViews.current.set(key, view)}
                  collapsable={false}
                  pointerEvents={locked ? 'none' : 'auto'}
                  // Keys too; but the button that saves keeps the focus.
                  {...{ inert: locked && key !== 'desktop-submit' }}
                >
                  {row}
                </View>
              );
            })}
          </View>
        </ScrollView>
      </KeyboardAvoidingView>
      {bar}
    </View>
  );
}
