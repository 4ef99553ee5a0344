import { useEffect, type ReactNode } from 'react';
import { Pressable, useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';

import { useIsDesktop, useKeyboardInset } from '../device';
import { useTranslate } from '../i18n';
import { useTheme } from '../theme';
import { Easings, Layout, Motion, Radius, Shadows, Space } from '../tokens';
import { ModalWindow } from './ModalWindow';
import type { SheetProps } from './Sheet';
import { SheetDragContext, useSheetDrag } from './sheet-drag';
import { SheetHeader } from './SheetHeader';
import { SheetList } from './SheetList';

const SHEET_WIDTH = 520;
const CARD_WIDTH = 420;
const MAX_HEIGHT_SHARE = 0.85;

// Browsers would otherwise stop at the backdrop on every round through the window's controls.
const UNFOCUSABLE = process.env.EXPO_OS === 'web' ? { tabIndex: null as never } : {};

const OPENING = { duration: Motion.base, easing: Easings.enter };
const CLOSING = { duration: Motion.quick, easing: Easings.exit };

function Grabber() {
  const { backgroundSelected } = useTheme();
  return (
    <View
      style={{
        width: 40,
        height: 4,
        borderRadius: Radius.pill,
        alignSelf: 'center',
        backgroundColor: backgroundSelected,
      }}
    />
  );
}

function Body({ scrollable, children }: { scrollable: boolean; children: ReactNode }) {
  if (!scrollable) return <View style={{ flexShrink: 1, gap: Space.lg }}>{children}</View>;
  return (
    <SheetList>
      {({ style, ...listProps }) => (
        <Animated.ScrollView
          {...listProps}
          style={[{ flexGrow: 0, flexShrink: 1 }, style]}
          contentContainerStyle={{ gap: Space.lg }}
        >
          {children}
        </Animated.ScrollView>
      )}
    </SheetList>
  );
}

type SheetWindowProps = SheetProps & { setIsMounted: (isMounted: boolean) => void };

/** The sheet while its window is up: from the start of its way in to the end of its way out. */
export function SheetWindow({
  visible,
  setIsMounted,
  onClose,
  onShow,
  title,
  onBack,
  hideClose = false,
  size = 'auto',
  avoidKeyboard = false,
  anchor = 'bottom',
  persistent = false,
  scrollable = false,
  accessibilityLabel = title,
  testID,
  backdropTestID,
  children,
}: SheetWindowProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { height: windowHeight } = useWindowDimensions();
  const safeArea = useSafeAreaInsets();
  const keyboardInset = useKeyboardInset();
  const isDesktop = useIsDesktop();
  const isCard = anchor === 'adaptive' && isDesktop;

  const progress = useSharedValue(0);
  const { pan, drag, listOffset } = useSheetDrag(!isCard && !persistent, windowHeight, onClose);

  useEffect(() => {
    if (visible) {
      progress.set(withTiming(1, OPENING));
      drag.set(withTiming(0, OPENING));
      return;
    }
    cancelAnimation(drag);
    progress.set(
      withTiming(0, CLOSING, (isFinished) => {
        if (isFinished) scheduleOnRN(setIsMounted, false);
      }),
    );
  }, [visible, progress, drag, setIsMounted]);

  const dimming = useAnimatedStyle(() => ({ opacity: progress.get() }));
  const placement = useAnimatedStyle(() =>
    isCard
      ? {
          opacity: progress.get(),
          transform: [{ translateY: 0 }, { scale: 0.96 + 0.04 * progress.get() }],
        }
      : {
          opacity: 1,
          transform: [
            { translateY: (1 - progress.get()) * windowHeight + drag.get() },
            { scale: 1 },
          ],
        },
  );

  return (
    <ModalWindow
      isClosing={!visible}
      label={accessibilityLabel}
      onShow={onShow}
      onRequestClose={onClose}
    >
      <View
        style={{
          flex: 1,
          alignItems: 'center',
          justifyContent: isCard ? 'center' : 'flex-end',
          padding: isCard ? Space.xl : 0,
          marginBottom: avoidKeyboard ? keyboardInset : 0,
        }}
      >
        <Animated.View
          style={[Layout.fill, { backgroundColor: theme.overlay, pointerEvents: 'none' }, dimming]}
        />
        <Pressable
          {...UNFOCUSABLE}
          accessibilityLabel={persistent ? undefined : translate('common.close')}
          onPress={persistent ? undefined : onClose}
          style={Layout.fill}
          testID={backdropTestID}
        />
        <GestureDetector gesture={pan}>
          <Animated.View
            accessibilityViewIsModal
            testID={testID}
            style={[
              {
                width: '100%',
                flexShrink: 1,
                gap: Space.lg,
                backgroundColor: theme.surface,
              },
              isCard
                ? {
                    maxWidth: CARD_WIDTH,
                    maxHeight: windowHeight * MAX_HEIGHT_SHARE,
                    borderRadius: Radius.xl,
                    padding: Space.xl,
                    ...Shadows.floating,
                  }
                : {
                    maxWidth: SHEET_WIDTH,
                    maxHeight: `${MAX_HEIGHT_SHARE * 100}%`,
                    minHeight: size === 'tall' ? '50%' : undefined,
                    borderTopLeftRadius: Radius.lg,
                    borderTopRightRadius: Radius.lg,
                    padding: Space.lg,
                    paddingBottom: safeArea.bottom + Space.lg,
                  },
              placement,
            ]}
          >
            {!isCard && <Grabber />}
            <SheetHeader
              title={title}
              isCentered={isCard}
              onBack={onBack}
              onClose={hideClose ? undefined : onClose}
            />
            <SheetDragContext value={{ pan, drag, listOffset }}>
              <Body scrollable={scrollable}>{children}</Body>
            </SheetDragContext>
          </Animated.View>
        </GestureDetector>
      </View>
    </ModalWindow>
  );
}
