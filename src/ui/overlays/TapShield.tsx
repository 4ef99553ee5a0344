import { useEffect, useState } from 'react';
import { AccessibilityInfo, View } from 'react-native';

import { latestPress, LEAVE_FOCUS, type Point } from '../touches';
import { AboveScreens } from './AboveScreens';

// The slowest double taps that people make.
const SECOND_TAP_MS = 450;

/** As far as a finger strays between its taps; what lies beyond is meant. */
const REACH = 40;

type Rest = Point & { ms: number; key: number };

// VoiceOver goes to each new overlay, and finds nothing to read in a shield: its second tap is told by its place.
let hasVoiceOver = false;
let unshielded: (Point & { until: number }) | undefined;
if (process.env.EXPO_OS === 'ios') {
  const adopt = (isOn: boolean) => void (hasVoiceOver = isOn);
  AccessibilityInfo.isScreenReaderEnabled().then(adopt, () => {});
  AccessibilityInfo.addEventListener('screenReaderChanged', adopt);
}

const shields = new Set<(rest: Rest) => void>();
let lastKey = 0;

const rest = (ms: number) => {
  const press = latestPress();
  if (!press || ms <= 0) return;
  if (hasVoiceOver) {
    unshielded = { x: press.x, y: press.y, until: Date.now() + ms };
    return;
  }
  // A new one, as a window may have opened above the one before.
  lastKey += 1;
  for (const raise of shields) raise({ x: press.x, y: press.y, ms, key: lastKey });
};

/** Whether the press that is being told of would have hit a shield. */
export function isSecondTap() {
  const press = latestPress();
  return (
    press !== undefined &&
    unshielded !== undefined &&
    Date.now() < unshielded.until &&
    Math.abs(press.x - unshielded.x) < REACH &&
    Math.abs(press.y - unshielded.y) < REACH
  );
}

/** What has moved under the finger doesn't get the second half of a double tap. */
export const swallowSecondTap = (ms = SECOND_TAP_MS) => rest(ms);

/** Nor does a screen that it opened, which may be scrolled from the same place soon afterwards. */
export function useSecondTapSwallowed() {
  useEffect(() => rest((latestPress()?.at ?? 0) + SECOND_TAP_MS - Date.now()), []);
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
    const timer = setTimeout(() => setRaised(undefined), raised.ms);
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
          }}
        />
      </AboveScreens>
    )
  );
}
