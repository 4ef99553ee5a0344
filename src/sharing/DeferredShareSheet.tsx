import { useSheetPresence } from '@/ui/overlays/Sheet';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import type { ShareSheetProps } from './share-subject';

const loadSheet = () => import('./ShareSheet');

/** The share sheet, loaded at its first opening and mounted until it has left the screen. */
export function DeferredShareSheet({ subject, ...props }: ShareSheetProps) {
  const { rendered, onDismiss } = useSheetPresence(props.visible);
  const sheet = useModuleOnDemand(props.visible, loadSheet, props.onClose);
  if (!rendered || !sheet || !subject) return null;
  return <sheet.ShareSheet {...props} subject={subject} onDismiss={onDismiss} />;
}
