import type { DimensionValue } from 'react-native';

import { PulsingBone, useSkeletonPulse } from '@/ui/states/PulsingBone';
import { useTheme } from '@/ui/theme';
import { Radius } from '@/ui/tokens';

type GhostLineProps = { width?: DimensionValue; height?: number };

/** Stands where the AI is about to write. */
export function GhostLine({ width = 110, height = 16 }: GhostLineProps) {
  const { photoWell } = useTheme();
  const pulse = useSkeletonPulse();
  return (
    <PulsingBone
      testID="ghost-line"
      pulse={pulse}
      style={{ width, height, borderRadius: Radius.pill, backgroundColor: photoWell }}
    />
  );
}
