import { useLayoutEffect, useRef, type ReactNode } from 'react';
import { Modal, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

import { useIsScreenShown } from '../useIsScreenShown';
import { UNTOUCHABLE } from '../touches';
import { TapShield } from './TapShield';
import { ToastHost } from './ToastHost';
import { useBrowserBack } from './useBrowserBack';
import { useReturnFocus } from './useReturnFocus';
import { useIsKeptHidden, useReportWindow } from './windows-up';

const IS_WEB = process.env.EXPO_OS === 'web';
const IS_ANDROID = process.env.EXPO_OS === 'android';

/** Puts the focus ahead of the window's first control, unless a field in it has taken it already. */
function focusWindow(start: HTMLElement | null) {
  if (!start) return;
  // Once left or passed over, it is no stop on the way round.
  const retire = () => start.removeAttribute('tabindex');
  if (start.parentElement?.contains(document.activeElement)) return retire();
  start.focus();
  start.addEventListener('blur', retire, { once: true });
}

/** A covered window keeps what was done in it; the browser's focus and taps pass it by. */
function hideWindow(start: HTMLElement | null) {
  const layer = start?.closest<HTMLElement>('body > *');
  if (!layer) return;
  layer.style.visibility = 'hidden';
  return () => void layer.style.removeProperty('visibility');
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
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      {children}
      {/* Nothing lies above a window on Android, so it has these two itself. */}
      {IS_ANDROID && <TapShield />}
      {IS_ANDROID && !isClosing && <ToastHost />}
    </GestureHandlerRootView>
  );
}

/**
 * A transparent window of its own above the screens, with gestures and focus inside. It gives way while
 * another screen covers its own; Android's does so by itself.
 */
export function PlatformWindow({
  isClosing = false,
  label,
  onShow,
  onRequestClose,
  children,
}: PlatformWindowProps) {
  const focusStart = useRef<View>(null);
  const isCovered = !useIsScreenShown() && !isClosing;
  useReportWindow(!isClosing && !isCovered);
  useBrowserBack(!isClosing && !isCovered, onRequestClose);

  useLayoutEffect(() => {
    if (IS_WEB && isCovered) return hideWindow(focusStart.current as unknown as HTMLElement | null);
  }, [isCovered]);

  function handleShow() {
    if (IS_WEB) focusWindow(focusStart.current as unknown as HTMLElement | null);
    onShow?.();
  }

  if (useIsKeptHidden()) return null;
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
      onRequestClose={IS_WEB && isCovered ? undefined : onRequestClose}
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
