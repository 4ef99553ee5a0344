import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import {
  useWindowDimensions,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type View,
} from 'react-native';
import { useSharedValue } from 'react-native-reanimated';

import { AT_TOP, type ListStart } from '@/ui/list-start';

import type { ProfileTab } from './ProfileTabs';

/** A browser's lists take no `contentOffset`. */
function scrollListOf(header: HTMLElement, offset: number) {
  let parent = header.parentElement;
  while (parent && getComputedStyle(parent).overflowY !== 'auto') parent = parent.parentElement;
  if (parent) parent.scrollTop = offset;
}

/** Each tab has a list of its own below the same header, which stays where it was when they change. */
export function useSteadyTabs(firstTab: ProfileTab) {
  const page = useRef<View>(null);
  const header = useRef<View>(null);
  const { width, height } = useWindowDimensions();
  const scrollOffset = useSharedValue(0);
  const [chosen, setChosen] = useState<{ tab: ProfileTab; start: ListStart }>();

  function measureOffset(use: (offset: number) => void) {
    page.current?.measureInWindow((_pageX, pageY) =>
      header.current?.measureInWindow((_headerX, headerY) => use(Math.max(0, pageY - headerY))),
    );
  }

  function choose(tab: ProfileTab) {
    measureOffset((offset) => {
      const start = { contentOffset: { x: 0, y: offset }, minHeight: offset + height };
      setChosen({ tab, start: offset > 0 ? start : AT_TOP });
      // A phone's list tells nothing of where it begins.
      scrollOffset.set(offset);
    });
  }

  // Nor does one that is built anew for a turned window.
  const look = useEffectEvent(() => measureOffset((offset) => scrollOffset.set(offset)));
  useEffect(() => look(), [width]);

  function onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    // In a browser the last event of a list that has been covered meanwhile reads 0.
    if (nativeEvent.layoutMeasurement.height === 0) return;
    scrollOffset.set(Math.max(0, nativeEvent.contentOffset.y));
  }

  useLayoutEffect(() => {
    if (process.env.EXPO_OS !== 'web' || !chosen || !header.current) return;
    scrollListOf(header.current as unknown as HTMLElement, chosen.start.contentOffset.y);
  }, [chosen]);

  return {
    page,
    header,
    choose,
    tab: chosen?.tab ?? firstTab,
    start: chosen?.start,
    /** How far the list on show is scrolled; each of them reports it to `onScroll`. */
    scrollOffset,
    onScroll,
  };
}

export type SteadyTabs = ReturnType<typeof useSteadyTabs>;
