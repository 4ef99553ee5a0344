import { useEffect, useState } from 'react';
import { AccessibilityInfo, View } from 'react-native';

import { isNear, latestPress, LEAVE_FOCUS, REACH, type Point } from '../touches';
import { AboveScreens } from './AboveScreens';

/** The slowest double taps that people make. */
export const SECOND_TAP_MS = 450;

type Rest = Point & { until: number; key: number };

// VoiceOver goes to each new overlay, and finds nothing to read in a shield: its second tap is told by its place.
let hasVoiceOver = false;
if (process.env.EXPO_OS === 'ios') {
  const adopt = (isOn: boolean) => void (hasVoiceOver = isOn);
  AccessibilityInfo.isScreenReaderEnabled().then(adopt, () => {});
  AccessibilityInfo.addEventListener('screenReaderChanged', adopt);
}

const shields = new Set<(rest: Rest) => void>();
let latest: Rest = { x: 0, y: 0, until: 0, key: 0 };

function rest({ x, y }: Point, until: number) {
  if (until <= performance.now()) return;
  // A new one, as a window may have opened above the one before.
  latest = { x, y, until, key: latest.key + 1 };
  if (!hasVoiceOver) for (const raise of shields) raise(latest);
}

/**
 * What has moved under the finger doesn't get the second half of a double tap. What may come late isn't
 * pressed for `leastMs` either: somebody who waits for it may tap again.
 */
export function swallowSecondTap(leastMs = 0) {
  const press = latestPress();
  if (!press) return;
  const begun = isNear(press, latest) ? latest.until : 0;
  rest(press, Math.max(press.at + SECOND_TAP_MS, performance.now() + leastMs, begun));
}

/** The same place again, when more moves there; what was tapped or scrolled since doesn't count. */
export const swallowMoreTaps = (ms: number) => rest(latest, performance.now() + ms);

/** Whether the press that is being told of would have hit a shield. */
export function isSecondTap() {
  const press = latestPress();
  return hasVoiceOver && !!press && performance.now() < latest.until && isNear(press, latest);
}

/** Takes the taps of that moment and place. Nothing lies above a window on Android, so each has its own. */
export function TapShield() {
  const [raised, setRaised] = useState<Rest>();

  useEffect(() => {
    shields.add(setRaised);
    return () => void shields.delete(setRaised);
  }, []);

  useEffect(() => {
    if (!raised) return;
    const timer = setTimeout(() => setRaised(undefined), raised.until - performance.now());
    return () => clearTimeout(timer);
  }, [raised]);

  return (
    raised && (
      <AboveScreens key={raised.key}>
        <View
          {...LEAVE_FOCUS}
          testID="tap-shield"
          onStartShouldSetResponder={() => true}
          style={{
            position: 'absolute',
            left: raised.x - REACH,
            top: raised.y - REACH,
            width: 2 * REACH,
            height: 2 * REACH,
            // On Android it lies beside banners and toasts, which have 100.
            zIndex: 101,
            // On Android gestures see through a view that draws nothing.
            backgroundColor: '#00000001',
          }}
        />
      </AboveScreens>
    )
  );
}
