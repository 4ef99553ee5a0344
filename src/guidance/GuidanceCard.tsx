import { useTranslate } from '@/ui/i18n';

import { bulletKey, GUIDANCE, isDismissible, titleKey, type GuidanceId } from './catalogue';
import { useDismissGuidance, useGuidanceState } from './dismissals';
import { TipsCard } from './TipsCard';

/** A card of tips, until the person hides it. It waits for that to be known, so it never flashes. */
export function GuidanceCard({ id }: { id: GuidanceId }) {
  const { translate } = useTranslate();
  const { dismissed, settled } = useGuidanceState(id);
  const dismiss = useDismissGuidance();
  if (!settled || dismissed) return null;

  const { icon, bullets = 0 } = GUIDANCE[id];
  return (
    <TipsCard
      title={translate(titleKey(id))}
      tips={Array.from({ length: bullets }, (_, index) => translate(bulletKey(id, index + 1)))}
      icon={icon}
      onDismiss={isDismissible(id) ? () => dismiss.mutate(id) : undefined}
      dismissLabel={translate('guidance.dismiss')}
    />
  );
}
