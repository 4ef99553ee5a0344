import { Modal } from 'react-native';

import type { ComposerWindowProps } from './ComposerWindow';

/** The system's own modal: the kit's window would cover the pickers and the editor that it opens. */
export function ComposerWindow({ onRequestClose, children }: ComposerWindowProps) {
  return (
    <Modal visible animationType="slide" onRequestClose={onRequestClose}>
      {children}
    </Modal>
  );
}
