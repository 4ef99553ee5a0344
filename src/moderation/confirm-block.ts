import type { Translate } from '@/ui/i18n';
import { confirm } from '@/ui/overlays/dialogs';

/** The question before somebody is blocked. */
export const confirmBlock = (translate: Translate) =>
  confirm({
    title: translate('moderation.block.action'),
    message: translate('moderation.block.confirm'),
    confirmLabel: translate('moderation.block.action'),
    cancelLabel: translate('common.cancel'),
    tone: 'danger',
    icon: 'ban-outline',
  });
