import { useTranslate } from '@/ui/i18n';
import { useSheetPresence } from '@/ui/overlays/Sheet';
import { showToast } from '@/ui/overlays/toasts';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import type { ReportSheetProps } from './ReportSheet';

const loadSheet = () => import('./ReportSheet');

/** The report sheet, loaded at its first opening and mounted until it has left the screen. */
export function DeferredReportSheet(props: ReportSheetProps) {
  const { translate } = useTranslate();
  const { rendered, onDismiss } = useSheetPresence(props.visible);
  const sheet = useModuleOnDemand(props.visible, loadSheet, () => {
    props.onClose();
    showToast({ tone: 'error', title: translate('auth.errors.generic') });
  });
  return rendered && sheet ? <sheet.ReportSheet {...props} onDismiss={onDismiss} /> : null;
}
