import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import type { NotInterestedSheetProps } from './NotInterestedSheet';

/** Loads the sheet with the first long press. */
export function DeferredNotInterestedSheet(props: NotInterestedSheetProps) {
  const sheet = useModuleOnDemand(props.target, loadSheet, props.onClose);
  return sheet && <sheet.NotInterestedSheet {...props} />;
}

const loadSheet = () => import('./NotInterestedSheet');
