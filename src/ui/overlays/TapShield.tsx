import { useEffect, useState } from 'react';
import { View } from 'react-native';

import { Layout } from '../tokens';
import { LEAVE_FOCUS } from '../touches';

// The slowest double taps that people make.
const SECOND_TAP_MS = 450;

const shields = new Set<(durationMs: number) => void>();

/** What has moved under the finger doesn't get the second half of a double tap. */
export function swallowSecondTap(durationMs = SECOND_TAP_MS) {
  for (const raise of shields) raise(durationMs);
}

/** Takes the taps of that moment. One lies above the screens, and one in every window. */
export function TapShield() {
  const [raised, setRaised] = useState<{ durationMs: number }>();

  useEffect(() => {
    const raise = (durationMs: number) => setRaised({ durationMs });
    shields.add(raise);
    return () => void shields.delete(raise);
  }, []);

  useEffect(() => {
    if (!raised) return;
    const timer = setTimeout(() => setRaised(undefined), raised.durationMs);
    return () => clearTimeout(timer);
  }, [raised]);

  return (
    raised && (
      <View
        {...LEAVE_FOCUS}
        testID="tap-shield"
        onStartShouldSetResponder={() => true}
        style={Layout.fill}
      />
    )
  );
}
