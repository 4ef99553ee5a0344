import { useTranslate } from '../i18n';
import { confirm } from './dialogs';
import { useExitGuard } from './useExitGuard';

/** Holds a page while `active`: whoever leaves it is told that changes are thrown away. */
export function useDiscardGuard(active: boolean, onAsk?: () => void) {
  const { translate } = useTranslate();
  return useExitGuard(active, () => {
    onAsk?.();
    return confirm({
      title: translate('profile.edit.discardTitle'),
      message: translate('profile.edit.discardMessage'),
      confirmLabel: translate('profile.edit.discardAction'),
      cancelLabel: translate('common.cancel'),
      tone: 'danger',
      icon: 'close-circle-outline',
    });
  });
}
