import { useRef, type ReactNode } from 'react';
import { Modal, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

import { UNTOUCHABLE } from '../touches';
import { TapShield, useSwallowSecondTap } from './TapShield';
import { ToastHost } from './ToastHost';
import { useBrowserBack } from './useBrowserBack';
import { useReturnFocus } from './useReturnFocus';

const IS_WEB = process.env.EXPO_OS === 'web';

/** Puts the focus ahead of the window's first control, unless a field in it has taken it already. */
function focusWindow(start: HTMLElement | null) {
  if (!start) return;
  // Once left or passed over, it is no stop on the way round.
  const retire = () => start.removeAttribute('tabindex');
  if (start.parentElement?.contains(document.activeElement)) return retire();
  start.focus();
  start.addEventListener('blur', retire, { once: true });
}

export type PlatformWindowProps = {
  /** The window is still up, but only to play its way out. */
  isClosing?: boolean;
  /** What a screen reader calls the window in the browser. */
  label?: string;
  onShow?: () => void;
  /** The system's or the browser's back button, or Escape. */
  onRequestClose: () => void;
  children: ReactNode;
};

function Contents({ isClosing, children }: { isClosing: boolean; children: ReactNode }) {
  useReturnFocus();
  useSwallowSecondTap(!isClosing);
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      {children}
      <TapShield />
      {/* Nothing lies above a window on Android, so it shows toasts itself. */}
      {process.env.EXPO_OS === 'android' && !isClosing && <ToastHost />}
    </GestureHandlerRootView>
  );
}

/** A transparent window of its own above the screens, with gestures and focus inside. */
export function PlatformWindow({
  isClosing = false,
  label,
  onShow,
  onRequestClose,
  children,
}: PlatformWindowProps) {
  const focusStart = useRef<View>(null);
  useBrowserBack(!isClosing, onRequestClose);

  function handleShow() {
    if (IS_WEB) focusWindow(focusStart.current as unknown as HTMLElement | null);
    onShow?.();
  }

  return (
    <Modal
      visible
      transparent
      animationType="none"
      hardwareAccelerated
      statusBarTranslucent
      navigationBarTranslucent
      accessibilityLabel={label}
      onShow={handleShow}
      onRequestClose={onRequestClose}
    >
      {IS_WEB && (
        <View ref={focusStart} tabIndex={-1} style={{ outlineStyle: 'solid', outlineWidth: 0 }} />
      )}
      <View style={[{ flex: 1 }, isClosing && UNTOUCHABLE]}>
        <Contents isClosing={isClosing}>{children}</Contents>
      </View>
    </Modal>
  );
}
