import type { FlashListRef } from '@shopify/flash-list';
import { useFocusEffect } from 'expo-router';
import { useCallback, useRef, useState, type RefObject } from 'react';

const MAX_ATTEMPTS = 41;
const TOLERANCE = 2;

export type ScrolledList = Pick<
  FlashListRef<unknown>,
  'getAbsoluteLastScrollOffset' | 'scrollToOffset'
>;

/** Where each list was left, for as long as the app runs. */
const offsets = new Map<string, number>();

/** Brings a list back to where it was left, whenever its screen or its feed comes into view. */
export function useScrollMemory(list: RefObject<ScrolledList | null>, listKey: string) {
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

  useFocusEffect(
    useCallback(() => {
      isFocused.current = true;
      const offset = offsets.get(listKey) ?? 0;
      if (offset > 0) restore(offset);
      else list.current?.scrollToOffset({ offset: 0, animated: false });
      return () => {
        isFocused.current = false;
        stopRestoring();
      };
    }, [list, listKey, restore, stopRestoring]),
  );

  return {
    /** Keeps the offset, and tells who scrolled: the person, this memory, or a screen that is hidden. */
    noteOffset(offset: number): 'person' | 'memory' | 'hidden' {
      if (!isFocused.current) return 'hidden';
      if (restoring.current !== null) {
        if (Math.abs(offset - restoring.current) > TOLERANCE) return 'memory';
        stopRestoring();
      }
      offsets.set(listKey, offset);
      return 'person';
    },
    isAtTop: () => !offsets.get(listKey),
    /** The finger wins over the memory. */
    stopRestoring,
    scrollToTop() {
      offsets.set(listKey, 0);
      stopRestoring();
      list.current?.scrollToOffset({ offset: 0, animated: true });
    },
  };
}
