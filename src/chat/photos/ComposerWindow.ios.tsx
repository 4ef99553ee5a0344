import { Modal } from 'react-native';

import type { PlatformWindowProps } from '@/ui/overlays/PlatformWindow';

/** The system's own modal: the kit's window would cover the pickers that it opens. */
export function ComposerWindow({ onRequestClose, children }: PlatformWindowProps) {
  return (
    <Modal visible animationType="slide" onRequestClose={onRequestClose}>
      {children}
    </Modal>
  );
}
