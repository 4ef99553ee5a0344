import { useLayoutEffect, useRef, useState } from 'react';
import { useWindowDimensions, type View } from 'react-native';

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
  const { height } = useWindowDimensions();
  const [chosen, setChosen] = useState<{ tab: ProfileTab; start: ListStart }>();

  function choose(tab: ProfileTab) {
    page.current?.measureInWindow((_pageX, pageY) =>
      header.current?.measureInWindow((_headerX, headerY) => {
        const offset = Math.max(0, pageY - headerY);
        const start = { contentOffset: { x: 0, y: offset }, minHeight: offset + height };
        setChosen({ tab, start: offset > 0 ? start : AT_TOP });
      }),
    );
  }

  useLayoutEffect(() => {
    if (process.env.EXPO_OS !== 'web' || !chosen || !header.current) return;
    scrollListOf(header.current as unknown as HTMLElement, chosen.start.contentOffset.y);
  }, [chosen]);

  return { page, header, choose, tab: chosen?.tab ?? firstTab, start: chosen?.start };
}
