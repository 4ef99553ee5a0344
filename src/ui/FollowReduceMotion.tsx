import { useEffect, useState } from 'react';
import { AccessibilityInfo } from 'react-native';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';

/** The animation driver reads the system's reduce-motion setting only at start; this keeps it told. */
export function FollowReduceMotion() {
  const [isReduced, setIsReduced] = useState<boolean>();

  useEffect(() => {
    // A function of its own: the browser's stand-in tells listeners apart by their source text.
    const changes = AccessibilityInfo.addEventListener('reduceMotionChanged', (isNowReduced) =>
      setIsReduced(isNowReduced),
    );
    return () => changes?.remove();
  }, []);

  if (isReduced === undefined) return null;
  return <ReducedMotionConfig mode={isReduced ? ReduceMotion.Always : ReduceMotion.Never} />;
}
