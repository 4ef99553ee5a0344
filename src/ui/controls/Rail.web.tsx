import { useRef, useState } from 'react';
import { ScrollView, View, type ViewStyle } from 'react-native';

import { useHover, useReduceMotion } from '../device';
import { useTheme } from '../theme';
import { Control, Radius, Shadows, Space } from '../tokens';
import { Icon } from './Icon';
import { PlainPressable } from './PlainPressable';
import type { RailProps } from './Rail';

const ARROW_SIZE = Control.sm;
const ARROW_ROOM = Space.sm + ARROW_SIZE;
const FADE_END = ARROW_ROOM + Space.xl;

/** A step keeps some of what was in view. */
const STEP_SHARE = 0.6;

type Side = 'left' | 'right';

const fade = (towards: Side) =>
  `linear-gradient(to ${towards}, #000 calc(100% - ${FADE_END}px), transparent calc(100% - ${ARROW_SIZE}px))`;

/** A mouse neither drags nor wheels sideways, so it gets an arrow at each end that hides more. */
export function Rail({ style, ...content }: RailProps) {
  const list = useRef<ScrollView>(null);
  const reduceMotion = useReduceMotion();
  const [hasLeft, setHasLeft] = useState(false);
  const [hasRight, setHasRight] = useState(false);

  const element = () => list.current?.getScrollableNode() as HTMLElement | undefined;

  function measure() {
    const row = element();
    // A screen that is covered by another measures as nothing.
    if (!row?.clientWidth || !matchMedia('(hover: hover)').matches) return;
    setHasLeft(row.scrollLeft > 1);
    setHasRight(row.scrollWidth - row.clientWidth - row.scrollLeft > 1);
  }

  function step(direction: 1 | -1) {
    const row = element();
    row?.scrollBy({
      left: direction * STEP_SHARE * row.clientWidth,
      behavior: reduceMotion ? 'instant' : 'smooth',
    });
  }

  const fades = [hasLeft && fade('left'), hasRight && fade('right')].filter(Boolean);
  const underArrows = {
    maskImage: fades.join(', ') || 'none',
    maskComposite: 'intersect',
    scrollPaddingInline: FADE_END,
  };

  return (
    <View style={[{ justifyContent: 'center' }, style]}>
      <ScrollView
        {...content}
        ref={list}
        horizontal
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={measure}
        onLayout={measure}
        onContentSizeChange={measure}
        style={underArrows as ViewStyle}
      />
      {hasLeft && <Arrow side="left" onPress={() => step(-1)} />}
      {hasRight && <Arrow side="right" onPress={() => step(1)} />}
    </View>
  );
}

/** Keys and screen readers go through the items themselves. */
function Arrow({ side, onPress }: { side: Side; onPress: () => void }) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  return (
    <PlainPressable
      {...hoverProps}
      aria-hidden
      tabIndex={-1}
      testID={`rail-${side}`}
      onPress={onPress}
      style={{
        ...Shadows.card,
        position: 'absolute',
        [side]: Space.sm,
        width: ARROW_SIZE,
        height: ARROW_SIZE,
        alignItems: 'center',
        justifyContent: 'center',
        borderWidth: 1,
        borderRadius: Radius.pill,
        borderColor: isHovered ? theme.borderHover : theme.border,
        backgroundColor: theme.surface,
      }}
    >
      <Icon
        name={side === 'left' ? 'chevron-back' : 'chevron-forward'}
        size="sm"
        color={isHovered ? theme.tint : theme.text}
      />
    </PlainPressable>
  );
}
