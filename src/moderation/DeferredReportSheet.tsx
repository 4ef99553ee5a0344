import { useSheetPresence } from '@/ui/overlays/Sheet';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import type { ReportSheetProps } from './ReportSheet';

const loadSheet = () => import('./ReportSheet');

/** The report sheet, loaded at its first opening and mounted until it has left the screen. */
export function DeferredReportSheet(props: ReportSheetProps) {
  const { rendered, onDismiss } = useSheetPresence(props.visible);
  const sheet = useModuleOnDemand(props.visible, loadSheet, props.onClose);
  return rendered && sheet ? <sheet.ReportSheet {...props} onDismiss={onDismiss} /> : null;
}
