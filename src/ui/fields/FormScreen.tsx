import { useRef, type ReactNode } from 'react';
import {
  KeyboardAvoidingView,
  Platform,
  ScrollView,
  View,
  type StyleProp,
  type ViewStyle,
} from 'react-native';

import { Reveal } from '../controls/Reveal';
import { useKeyboardInset, useKeyboardOffset } from '../device';
import { Layout, Space } from '../tokens';
import { ScrollIntoView } from './scroll-into-view';

type FormScreenProps = {
  scroll?: boolean;
  /** How far the screen begins below the window's top; measured when it isn't given. */
  offset?: number;
  style?: StyleProp<ViewStyle>;
  reveal?: boolean;
  children?: ReactNode;
};

/** The page of a form: one column, at most as wide as a form should be. */
export function FormScreen({
  scroll = false,
  offset,
  style,
  reveal = false,
  children,
}: FormScreenProps) {
  const { containerRef, onLayout, offset: measuredOffset } = useKeyboardOffset();
  const scrollView = useRef<ScrollView>(null);
  const scrolledBy = useRef(0);
  const isKeyboardUp = useKeyboardInset() > 0;
  // In a modal screen iOS measures from the screen's top; only a scroll view knows the window's.
  // Android takes its system bars for what is left of a keyboard that has gone.
  const isPadded = Platform.OS === 'ios' ? !scroll : isKeyboardUp;
  const content = reveal ? (
    <Reveal testID="form-column" style={{ flexGrow: 1, width: '100%', gap: Space.lg }}>
      {children}
    </Reveal>
  ) : (
    children
  );

  /** Scrolls no further than needed. */
  function scrollIntoView(part: View) {
    containerRef.current?.measureInWindow((_x, top, _width, height) =>
      part.measureInWindow((_partX, partTop, _partWidth, partHeight) => {
        const above = partTop - Space.lg - top;
        const below = partTop + partHeight + Space.lg - (top + height);
        const distance = below > 0 ? below : Math.min(above, 0);
        if (distance) scrollView.current?.scrollTo({ y: scrolledBy.current + distance });
      }),
    );
  }

  return (
    <View ref={containerRef} onLayout={onLayout} collapsable={false} style={{ flex: 1 }}>
      {/* Drawn from edge to edge, the window doesn't shrink for the keyboard. */}
      <KeyboardAvoidingView
        behavior="padding"
        enabled={isPadded}
        keyboardVerticalOffset={offset ?? measuredOffset}
        style={{ flex: 1 }}
      >
        {scroll ? (
          <ScrollView
            ref={scrollView}
            scrollEventThrottle={16}
            onScroll={({ nativeEvent }) => (scrolledBy.current = nativeEvent.contentOffset.y)}
            alwaysBounceVertical={false}
            automaticallyAdjustKeyboardInsets
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[Layout.formPageGrow, style]}
          >
            <ScrollIntoView value={scrollIntoView}>{content}</ScrollIntoView>
          </ScrollView>
        ) : (
          <View style={[Layout.formPage, style]}>{content}</View>
        )}
      </KeyboardAvoidingView>
    </View>
  );
}
