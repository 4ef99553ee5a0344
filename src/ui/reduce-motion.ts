import { useSyncExternalStore } from 'react';
import { AccessibilityInfo } from 'react-native';

// One subscription for all views: the browser's stand-in tells listeners apart by their source
// text, so a view that leaves would take another one's listener with it.
const views = new Set<() => void>();
let isReduced = false;
let stopWatching: (() => void) | undefined;

function watchSystem() {
  let isWatching = true;
  function adoptSetting(isNowReduced: boolean) {
    if (!isWatching) return;
    isReduced = isNowReduced;
    views.forEach((rebuild) => rebuild());
  }

  AccessibilityInfo.isReduceMotionEnabled().then(adoptSetting, () => {});
  const changes = AccessibilityInfo.addEventListener('reduceMotionChanged', adoptSetting);
  return () => {
    isWatching = false;
    isReduced = false;
    changes?.remove();
  };
}

function subscribe(rebuild: () => void) {
  if (views.size === 0) stopWatching = watchSystem();
  views.add(rebuild);
  return () => {
    views.delete(rebuild);
    if (views.size === 0) stopWatching?.();
  };
}

export function useReduceMotion() {
  return useSyncExternalStore(subscribe, () => isReduced);
}
