import { useNavigation } from 'expo-router';
import { useEffect } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import Animated, { SlideInDown } from 'react-native-reanimated';

import { PageCover } from '@/ui/overlays/PageCover';
import type { PlatformWindowProps } from '@/ui/overlays/PlatformWindow';
import { useIsWindowUp, useReportWindow } from '@/ui/overlays/windows-up';
import { Motion } from '@/ui/tokens';
import { useIsScreenShown } from '@/ui/useIsScreenShown';

/**
 * A part of the chat's page: the kit's window would cover the pickers that it opens, and the system's
 * modal stays up empty when it has to go while one of them is open.
 */
export function ComposerWindow({ onRequestClose, children }: PlatformWindowProps) {
  const navigation = useNavigation();
  const isShown = useIsScreenShown();
  const isWindowUp = useIsWindowUp();

  // Photos may come late, while a message is written below: its keyboard would cover them. Not one in a window above.
  useEffect(() => {
    if (isShown && !isWindowUp) Keyboard.dismiss();
  }, [isShown, isWindowUp]);
  useReportWindow(isShown);

  // Swiped away, the page would take the photos along.
  useEffect(() => {
    navigation.setOptions({ gestureEnabled: false });
    return () => navigation.setOptions({ gestureEnabled: true });
  }, [navigation]);

  return (
    <PageCover>
      <Animated.View
        entering={SlideInDown.duration(Motion.gentle)}
        accessibilityViewIsModal
        onAccessibilityEscape={onRequestClose}
        style={StyleSheet.absoluteFill}
      >
        {children}
      </Animated.View>
    </PageCover>
  );
}
