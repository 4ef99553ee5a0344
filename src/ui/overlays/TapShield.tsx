import { useEffect, useState } from 'react';
import { View } from 'react-native';

import { lastPressedPoint, LEAVE_FOCUS, type Point } from '../touches';

// The slowest double taps that people make.
const SECOND_TAP_MS = 450;

/** As far as a finger strays between its taps; what lies beyond is meant. */
const REACH = 40;

const shields = new Set<(point: Point) => void>();

/** What has moved under the finger doesn't get the second half of a double tap. */
export function swallowSecondTap() {
  const point = lastPressedPoint();
  if (point) for (const raise of shields) raise({ ...point });
}

/** Takes the taps of that moment and place. One lies above the screens, and one in every window. */
export function TapShield() {
  const [raised, setRaised] = useState<Point>();

  useEffect(() => {
    shields.add(setRaised);
    return () => void shields.delete(setRaised);
  }, []);

  useEffect(() => {
    if (!raised) return;
    const timer = setTimeout(() => setRaised(undefined), SECOND_TAP_MS);
    return () => clearTimeout(timer);
  }, [raised]);

  return (
    raised && (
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
    )
  );
}
