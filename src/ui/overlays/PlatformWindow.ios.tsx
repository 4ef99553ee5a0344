import {
  useEffect,
  useEffectEvent,
  useRef,
  useState,
  type ComponentType,
  type Context,
  type PropsWithChildren,
} from 'react';
import { Modal, ScrollView, TextInput, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { FullWindowOverlay } from 'react-native-screens';

import { useIsScreenShown } from '../useIsScreenShown';
import { UNTOUCHABLE } from '../touches';
import type { PlatformWindowProps } from './PlatformWindow';
import { useIsSystemSheetUp } from './system-sheet';
import { useIsKeptHidden, useReportWindow } from './windows-up';

// The platform's modal tells its lists with these that they lie in no other; its types omit them.
const OutsideLists = (Modal as unknown as { Context: ComponentType<PropsWithChildren> }).Context;
const ScrollContext = (ScrollView as unknown as { Context: Context<null> }).Context;

/**
 * iOS refuses a second modal window beside an open or closing one, and one below a screen that is
 * itself presented as a modal. An overlay lies above them all, and above the system's own pickers
 * and share sheet too: open those once it has gone, or through `underSystemSheet`.
 */
export function PlatformWindow({
  isClosing = false,
  onShow,
  onRequestClose,
  children,
}: PlatformWindowProps) {
  const [fieldBelow] = useState(() => TextInput.State.currentlyFocusedInput());
  const isCovered = !useIsScreenShown() && !isClosing;
  const isAside = useIsSystemSheetUp() || isCovered;
  useReportWindow(!isClosing && !isCovered);
  const reportShown = useEffectEvent(() => onShow?.());

  useEffect(() => {
    // Its keyboard would stay up and cover the sheet.
    fieldBelow?.blur();
    reportShown();
  }, [fieldBelow]);

  // Hidden, it would keep the keyboard up; the screen that covers it may have a field of its own.
  const ownField = useRef<typeof fieldBelow>(null);
  useEffect(() => {
    if (isCovered) ownField.current?.blur();
  }, [isCovered]);

  if (useIsKeptHidden()) return null;
  return (
    // Keeps touches from what opened the window. Inside the overlay it would stop lists from scrolling.
    <View onStartShouldSetResponder={() => true} style={{ position: 'absolute' }}>
      <FullWindowOverlay unstable_accessibilityContainerViewIsModal={!isAside}>
        <View
          onAccessibilityEscape={onRequestClose}
          onFocus={() => (ownField.current = TextInput.State.currentlyFocusedInput())}
          style={[{ flex: 1, opacity: isAside ? 0 : 1 }, (isClosing || isAside) && UNTOUCHABLE]}
        >
          <GestureHandlerRootView style={{ flex: 1 }}>
            <OutsideLists>
              <ScrollContext value={null}>{children}</ScrollContext>
            </OutsideLists>
          </GestureHandlerRootView>
        </View>
      </FullWindowOverlay>
    </View>
  );
}
