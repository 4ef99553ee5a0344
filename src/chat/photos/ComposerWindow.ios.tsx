import { Modal } from 'react-native';

import type { PlatformWindowProps } from '@/ui/overlays/PlatformWindow';
import { useIsScreenShown } from '@/ui/useIsScreenShown';

/**
 * The system's own modal: the kit's window would cover the pickers that it opens. It gives way while
 * another screen covers its own.
 */
export function ComposerWindow({ onRequestClose, children }: PlatformWindowProps) {
  return (
    <Modal visible={useIsScreenShown()} animationType="slide" onRequestClose={onRequestClose}>
      {children}
    </Modal>
  );
}
