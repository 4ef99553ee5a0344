import { useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { FadeIn } from 'react-native-reanimated';
import { FullWindowOverlay } from 'react-native-screens';

import type { ModalWindowProps } from './ModalWindow';

/**
 * iOS refuses a second modal window beside an open or closing one, and one below a screen that is
 * itself presented as a modal. An overlay lies above them all.
 */
export function ModalWindow({
  visible = true,
  isClosing = false,
  fades = false,
  onShow,
  onRequestClose,
  children,
}: ModalWindowProps) {
  const reportShown = useEffectEvent(() => onShow?.());
  useEffect(() => {
    if (visible) reportShown();
  }, [visible]);

  if (!visible) return null;
  return (
    <FullWindowOverlay>
      <View
        onAccessibilityEscape={onRequestClose}
        pointerEvents={isClosing ? 'none' : 'auto'}
        style={{ flex: 1 }}
      >
        <GestureHandlerRootView style={{ flex: 1 }}>
          <Animated.View entering={fades ? FadeIn : undefined} style={{ flex: 1 }}>
            {children}
          </Animated.View>
        </GestureHandlerRootView>
      </View>
    </FullWindowOverlay>
  );
}
