import { useRef, type ReactNode } from 'react';
import { Modal, View, type ModalProps } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

import { DialogOutlet } from './DialogHost';
import { useReturnFocus } from './useReturnFocus';

type ModalWindowProps = {
  visible?: boolean;
  /** The window is still up, but only to play its way out. */
  isClosing?: boolean;
  animationType?: ModalProps['animationType'];
  /** What a screen reader calls the window in the browser. */
  label?: string;
  onShow?: () => void;
  /** The system's back button, or Escape. */
  onRequestClose: () => void;
  children: ReactNode;
};

function Contents({ isClosing, children }: { isClosing: boolean; children: ReactNode }) {
  useReturnFocus();
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      {children}
      <DialogOutlet isClosing={isClosing} />
    </GestureHandlerRootView>
  );
}

/** A transparent window of its own above the screens, with gestures, focus and questions inside. */
export function ModalWindow({
  visible = true,
  isClosing = false,
  animationType = 'none',
  label,
  onShow,
  onRequestClose,
  children,
}: ModalWindowProps) {
  const root = useRef<View>(null);

  function handleShow() {
    // Only the browser: there the first focus would go to the backdrop.
    if (process.env.EXPO_OS === 'web') {
      const element = root.current as unknown as HTMLElement | null;
      if (element && !element.contains(document.activeElement)) element.focus();
    }
    onShow?.();
  }

  return (
    <Modal
      visible={visible}
      transparent
      animationType={animationType}
      hardwareAccelerated
      statusBarTranslucent
      navigationBarTranslucent
      accessibilityLabel={label}
      onShow={handleShow}
      onRequestClose={onRequestClose}
    >
      <View
        ref={root}
        tabIndex={-1}
        pointerEvents={isClosing ? 'none' : 'auto'}
        style={{ flex: 1, outlineWidth: 0 }}
      >
        <Contents isClosing={isClosing}>{children}</Contents>
      </View>
    </Modal>
  );
}
