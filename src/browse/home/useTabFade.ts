import { useEffect, useRef, useState } from 'react';
import { Easing, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { Easings, Motion } from '@/ui/tokens';

const FADE_OUT = { duration: Math.round(Motion.quick * 0.6), easing: Easings.exit };
const FADE_IN = { duration: Motion.quick, easing: Easing.out(Easing.cubic) };

/**
 * The chosen tab, and the one whose content is on show. A new tab's content comes into view when it is
 * ready, and only if no other tab was chosen meanwhile.
 */
export function useTabFade<Tab extends string>(initialTab: Tab) {
  const [selectedTab, setSelectedTab] = useState(initialTab);
  const [displayedTab, setDisplayedTab] = useState(initialTab);
  const contentOpacity = useSharedValue(1);
  const latest = useRef({ press: 0, displayedTab: initialTab });

  useEffect(() => {
    latest.current.displayedTab = displayedTab;
    contentOpacity.set(withTiming(1, FADE_IN));
  }, [displayedTab, contentOpacity]);

  function commit(tab: Tab, press: number) {
    if (press === latest.current.press) setDisplayedTab(tab);
    else contentOpacity.set(withTiming(1, FADE_IN));
  }

  function show(tab: Tab, press: number) {
    if (press !== latest.current.press) return;
    if (tab === latest.current.displayedTab) {
      contentOpacity.set(1);
      return;
    }
    contentOpacity.set(
      withTiming(0, FADE_OUT, (isFinished) => {
        if (isFinished) scheduleOnRN(commit, tab, press);
      }),
    );
  }

  /** `prepare` resolves when the tab has something to show. */
  function selectTab(tab: Tab, prepare?: () => Promise<unknown>) {
    if (tab === selectedTab) return;
    const press = ++latest.current.press;
    setSelectedTab(tab);
    if (prepare) void prepare().finally(() => show(tab, press));
    else show(tab, press);
  }

  return { selectedTab, displayedTab, contentOpacity, selectTab };
}
