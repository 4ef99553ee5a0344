import { useEffect, useState } from 'react';

import { useSuggestedKeywords } from '@/data/recommendations/suggested-keywords';
import { useReduceMotion } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';

import { buildRotation, phaseIndex, startRotationTicker } from './rotation';

/** The hint that an empty search field shows now; nothing when the plain placeholder should stand. */
export function useRotatingPlaceholder({ enabled = true } = {}) {
  const { translate } = useTranslate();
  const isMotionReduced = useReduceMotion();
  const { data: keywords } = useSuggestedKeywords({ enabled });
  const rotation = buildRotation(
    translate('search.placeholder'),
    keywords?.map(({ keyword }) => keyword),
  );
  const count = rotation.length;
  const isActive = enabled && !isMotionReduced && count > 1;
  const [phase, setPhase] = useState(() => phaseIndex(Date.now(), count));

  useEffect(() => {
    if (isActive) return startRotationTicker(count, setPhase);
  }, [isActive, count]);

  return isActive ? rotation[phase % count] : undefined;
}
