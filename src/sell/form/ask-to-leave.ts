import type { Translate } from '@/ui/i18n';
import { choose, confirm } from '@/ui/overlays/dialogs';

/** What shall become of unsaved changes. */
export async function askToLeave(canSaveDraft: boolean, translate: Translate) {
  const cancelLabel = translate('common.cancel');
  if (!canSaveDraft) {
    const isConfirmed = await confirm({
      title: translate('listing.exit.discardTitle'),
      message: translate('listing.exit.discardMessage'),
      confirmLabel: translate('listing.exit.discard'),
      cancelLabel,
      tone: 'danger',
      icon: 'close-circle-outline',
    });
    return isConfirmed ? 'discard' : 'stay';
  }
  const answer = await choose({
    title: translate('listing.exit.saveTitle'),
    message: translate('listing.exit.saveMessage'),
    confirmLabel: translate('listing.saveDraft'),
    altLabel: translate('listing.exit.discard'),
    cancelLabel,
    icon: 'document-text-outline',
  });
  return ({ confirm: 'save', alt: 'discard', cancel: 'stay' } as const)[answer];
}
