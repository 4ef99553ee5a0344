import { useSheetPresence } from '@/ui/overlays/Sheet';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import type { PlacePickerProps } from './PlacePickerModal';

const loadPicker = () => import('./PlacePickerModal');

/** The place picker; its code is loaded when it is first shown. */
export function DeferredPlacePickerModal(props: PlacePickerProps) {
  const { rendered, onDismiss } = useSheetPresence(props.visible);
  const picker = useModuleOnDemand(props.visible, loadPicker, props.onClose);
  if (!picker || !rendered) return null;
  return <picker.PlacePickerModal {...props} onDismiss={onDismiss} />;
}
