import type { FlashListRef } from '@shopify/flash-list';
import { useFocusEffect, useRoute } from 'expo-router';
import { useCallback, useRef, useState, type RefObject } from 'react';

import { keepPlace, placeOf } from './list-places';

const MAX_ATTEMPTS = 41;
const TOLERANCE = 2;

export type ScrolledList = Pick<
  FlashListRef<unknown>,
  'getAbsoluteLastScrollOffset' | 'getFirstItemOffset' | 'scrollToOffset'
>;

/**
 * Brings a list back to where it was left, whenever its screen or its tab comes into view. The place
 * holds for the `question` that the list answered there: the answer to another one begins at its top.
 */
export function useScrollMemory(list: RefObject<ScrolledList | null>, question = '', listKey = '') {
  const { key } = useRoute();
  const name = `${key} ${listKey}`;
  const isFocused = useRef(false);
  const restoring = useRef<number | null>(null);
  const frame = useRef(0);

  const [restore] = useState(() => (offset: number) => {
    let attempts = 0;
    restoring.current = offset;
    const attempt = () => {
      const current = list.current?.getAbsoluteLastScrollOffset() ?? 0;
      if (Math.abs(current - offset) <= TOLERANCE || attempts === MAX_ATTEMPTS) {
        restoring.current = null;
        return;
      }
      attempts += 1;
      list.current?.scrollToOffset({ offset, animated: false });
      frame.current = requestAnimationFrame(attempt);
    };
    frame.current = requestAnimationFrame(attempt);
  });

  const [stopRestoring] = useState(() => () => {
    cancelAnimationFrame(frame.current);
    restoring.current = null;
  });

  const [bringBack] = useState(() => (to: string, answering: string) => {
    const left = placeOf(to) ?? { question: answering, offset: 0 };
    // What is chosen in the list's own header leaves that under the finger.
    const isHeaderShown = left.offset <= (list.current?.getFirstItemOffset() ?? 0);
    const offset = left.question === answering || isHeaderShown ? left.offset : 0;
    keepPlace(to, { question: answering, offset });
    if (offset > 0) restore(offset);
    else list.current?.scrollToOffset({ offset: 0, animated: false });
  });

  useFocusEffect(
    useCallback(() => {
      isFocused.current = true;
      bringBack(name, question);
      return () => {
        isFocused.current = false;
        stopRestoring();
      };
    }, [name, question, bringBack, stopRestoring]),
  );

  return {
    /** Keeps the offset, and tells who scrolled: the person, this memory, or a screen that is hidden. */
    noteOffset(offset: number): 'person' | 'memory' | 'hidden' {
      if (!isFocused.current) return 'hidden';
      if (restoring.current !== null) {
        if (Math.abs(offset - restoring.current) > TOLERANCE) return 'memory';
        stopRestoring();
      }
      keepPlace(name, { question, offset });
      return 'person';
    },
    isAtTop: () => !placeOf(name)?.offset,
    /** The finger wins over the memory. */
    stopRestoring,
    scrollToTop() {
      keepPlace(name, { question, offset: 0 });
      stopRestoring();
      list.current?.scrollToOffset({ offset: 0, animated: true });
    },
  };
}
