import { useState } from 'react';
import { Modal, View } from 'react-native';

import type { PlatformWindowProps } from '@/ui/overlays/PlatformWindow';
import { useIsSystemSheetUp } from '@/ui/overlays/system-sheet';
import { PressCornerContext, WINDOW_CORNER } from '@/ui/touches';
import { useIsScreenShown } from '@/ui/useIsScreenShown';

/**
 * The system's own modal: the kit's window would cover the pickers that it opens. It gives way while
 * another screen covers its own, but not from under a picker: iOS would close that one alone, and
 * leave an empty page over the app.
 */
export function ComposerWindow({ onRequestClose, children }: PlatformWindowProps) {
  const isScreenShown = useIsScreenShown();
  const isPicking = useIsSystemSheetUp();
  // The gallery closes before it has fetched its photos. Nothing else tells that it has gone.
  const [isTouchedBelow, setIsTouchedBelow] = useState(false);
  return (
    <Modal
      visible={isScreenShown || (isPicking && !isTouchedBelow)}
      animationType="slide"
      onRequestClose={onRequestClose}
    >
      <View style={{ flex: 1 }} onTouchStart={() => setIsTouchedBelow(!isScreenShown)}>
        <PressCornerContext value={WINDOW_CORNER}>{children}</PressCornerContext>
      </View>
    </Modal>
  );
}
