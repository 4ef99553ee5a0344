import { useEffect, useState } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { Easings, Motion } from '../tokens';

export const OPENING = { duration: Motion.base, easing: Easings.enter };
const CLOSING = { duration: Motion.quick, easing: Easings.exit };

/** A window is up from the build in which it becomes visible until `onLeft` is called. */
export function useWindowPresence(visible: boolean) {
  const [isUp, setIsUp] = useState(visible);
  if (visible && !isUp) setIsUp(true);

  const [onLeft] = useState(() => () => setIsUp(false));
  return { isUp, onLeft };
}

/** From 0, hidden, to 1, shown. It turns round wherever it is; `onLeft` comes at the end of a way out. */
export function useWindowProgress(visible: boolean, onLeft: () => void) {
  const progress = useSharedValue(0);

  useEffect(() => {
    if (visible) {
      progress.set(withTiming(1, OPENING));
      return;
    }
    progress.set(
      withTiming(0, CLOSING, (isFinished) => {
        if (isFinished) scheduleOnRN(onLeft);
      }),
    );
  }, [visible, progress, onLeft]);

  return progress;
}
