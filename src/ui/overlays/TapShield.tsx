import { useEffect, useState } from 'react';
import { View } from 'react-native';

import { Layout, Motion } from '../tokens';

const shields = new Set<() => void>();

function raiseShields() {
  for (const raise of shields) raise();
}

/** A window that comes or goes does so under a finger: the second half of a double tap is swallowed. */
export function useSwallowSecondTap(isUp: boolean) {
  useEffect(() => {
    if (!isUp) return;
    raiseShields();
    return raiseShields;
  }, [isUp]);
}

/** Takes the taps of that moment. One lies above the screens, and one in every window. */
export function TapShield() {
  const [raised, setRaised] = useState<object>();

  useEffect(() => {
    const raise = () => setRaised({});
    shields.add(raise);
    return () => void shields.delete(raise);
  }, []);

  useEffect(() => {
    if (!raised) return;
    const timer = setTimeout(() => setRaised(undefined), Motion.gentle);
    return () => clearTimeout(timer);
  }, [raised]);

  return (
    raised && (
      <View testID="tap-shield" onStartShouldSetResponder={() => true} style={Layout.fill} />
    )
  );
}
