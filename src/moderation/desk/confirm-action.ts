import Localisation from '@/ui/i18n';
import { confirm } from '@/ui/overlays/dialogs';

/** Asks a moderator once more; the title is also the answer that goes ahead. */
export const confirmAction = (
  title: string,
  message: string,
  tone: 'danger' | 'default' = 'danger',
) =>
  confirm({
    title,
    message,
    tone,
    icon: 'shield-outline',
    confirmLabel: title,
    cancelLabel: Localisation.translate('common.cancel'),
  });
