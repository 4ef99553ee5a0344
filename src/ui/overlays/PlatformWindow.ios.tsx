import { useEffect, useEffectEvent, useState } from 'react';
import { TextInput, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { FullWindowOverlay } from 'react-native-screens';

import { UNTOUCHABLE } from '../touches';
import type { PlatformWindowProps } from './PlatformWindow';

/**
 * iOS refuses a second modal window beside an open or closing one, and one below a screen that is
 * itself presented as a modal. An overlay lies above them all, and above the system's own pickers
 * and share sheet too: open those once it has gone.
 */
export function PlatformWindow({
  isClosing = false,
  onShow,
  onRequestClose,
  children,
}: PlatformWindowProps) {
  const [fieldBelow] = useState(() => TextInput.State.currentlyFocusedInput());
  const reportShown = useEffectEvent(() => onShow?.());

  useEffect(() => {
    // Its keyboard would stay up and cover the sheet.
    fieldBelow?.blur();
    reportShown();
  }, [fieldBelow]);

  return (
    <FullWindowOverlay>
      <View onAccessibilityEscape={onRequestClose} style={[{ flex: 1 }, isClosing && UNTOUCHABLE]}>
        <GestureHandlerRootView style={{ flex: 1 }}>{children}</GestureHandlerRootView>
      </View>
    </FullWindowOverlay>
  );
}
