import { useTranslate } from '@/ui/i18n';

import { AdviceRow } from './AdviceRow';
import { bodyKey, GUIDANCE, type GuidanceId } from './catalogue';

/** A line of advice that can't be hidden. */
export function GuidanceNote({ id }: { id: GuidanceId }) {
  const { translate } = useTranslate();
  return (
    <AdviceRow icon={GUIDANCE[id].icon} color="textSecondary" leading={1.5}>
      {translate(bodyKey(id))}
    </AdviceRow>
  );
}
