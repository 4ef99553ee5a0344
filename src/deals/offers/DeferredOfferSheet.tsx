import { useSheetPresence } from '@/ui/overlays/Sheet';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import type { OfferSheetProps } from './OfferSheet';

const loadSheet = () => import('./OfferSheet');

/** The offer sheet, loaded at its first opening and mounted until it has left the screen. */
export function DeferredOfferSheet(props: OfferSheetProps) {
  const { rendered, onDismiss } = useSheetPresence(props.visible);
  const sheet = useModuleOnDemand(props.visible, loadSheet, props.onClose);

  function dismiss() {
    onDismiss();
    props.onDismiss?.();
  }

  return rendered && sheet ? <sheet.OfferSheet {...props} onDismiss={dismiss} /> : null;
}
