import { useState } from 'react';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';

import { useReduceMotion } from './reduce-motion';

/** The animation driver reads the system's reduce-motion setting only at start; this keeps it told. */
export function FollowReduceMotion() {
  const isReduced = useReduceMotion();
  const [wasEverReduced, setWasEverReduced] = useState(false);
  if (isReduced && !wasEverReduced) setWasEverReduced(true);

  if (!wasEverReduced) return null;
  return <ReducedMotionConfig mode={isReduced ? ReduceMotion.Always : ReduceMotion.Never} />;
}
