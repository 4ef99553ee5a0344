import { useTranslate } from '@/ui/i18n';
import { confirm } from '@/ui/overlays/dialogs';
import { useFailure } from '@/ui/useFailure';

import { useBlockUser } from './data';

/** Blocks somebody after a question, and answers whether that was done. A toast tells of a failure. */
export function useAskToBlock() {
  const { translate } = useTranslate();
  const block = useBlockUser();
  const { attempt } = useFailure({ isHidden: true });

  return async (otherId: string) => {
    const isConfirmed = await confirm({
      title: translate('moderation.block.action'),
      message: translate('moderation.block.confirm'),
      confirmLabel: translate('moderation.block.action'),
      cancelLabel: translate('common.cancel'),
      tone: 'danger',
      icon: 'ban-outline',
    });
    return isConfirmed && attempt(() => block.mutateAsync(otherId));
  };
}
