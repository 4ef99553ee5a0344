import { useEffect } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { cancelAnimation, useAnimatedStyle, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useIsDesktop, useKeyboardInset, useShareOfHeight } from '../device';
import { useTranslate } from '../i18n';
import { useTheme } from '../theme';
import { Radius, Shadows, Space } from '../tokens';
import { Backdrop } from './Backdrop';
import { PlatformWindow } from './PlatformWindow';
import type { SheetProps } from './Sheet';
import { SheetDragContext, useSheetDrag } from './sheet-drag';
import { SheetHeader } from './SheetHeader';
import { SheetScrollView } from './SheetList';
import { OPENING, useWindowProgress } from './window-motion';

const SHEET_WIDTH = 520;
const CARD_WIDTH = 420;
const MAX_HEIGHT_SHARE = 0.85;
const LEAST_HEIGHT_SHARE = { auto: 0, tall: 0.5, full: MAX_HEIGHT_SHARE };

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

/** Continues the sheet below its foot, so that pulling it up opens no gap. */
function Hem({ height }: { height: number }) {
  const { surface } = useTheme();
  return (
    <View
      style={{
        position: 'absolute',
        left: 0,
        right: 0,
        bottom: 1 - height,
        height,
        backgroundColor: surface,
      }}
    />
  );
}

type SheetWindowProps = SheetProps & { onLeft: () => void };

/** The sheet while its window is up: from the start of its way in to the end of its way out. */
export function SheetWindow({
  visible,
  onLeft,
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
  const shareOfHeight = useShareOfHeight({ avoidKeyboard });

  const progress = useWindowProgress(visible, onLeft);
  const { pan, drag, listOffset, bodyTop } = useSheetDrag(
    !isCard && !persistent,
    windowHeight,
    onClose,
  );

  useEffect(() => {
    if (visible) drag.set(withTiming(0, OPENING));
    else cancelAnimation(drag);
  }, [visible, drag]);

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
    <PlatformWindow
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
        <Backdrop
          progress={progress}
          label={persistent ? undefined : translate('common.close')}
          onPress={persistent ? undefined : onClose}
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
                    maxHeight: shareOfHeight(MAX_HEIGHT_SHARE),
                    minHeight: shareOfHeight(LEAST_HEIGHT_SHARE[size]),
                    borderTopLeftRadius: Radius.lg,
                    borderTopRightRadius: Radius.lg,
                    padding: Space.lg,
                    paddingBottom: safeArea.bottom + Space.lg,
                  },
              placement,
            ]}
          >
            {!isCard && <Hem height={windowHeight / 4} />}
            {!isCard && <Grabber />}
            <SheetHeader
              title={title}
              isCentered={isCard}
              onBack={onBack}
              onClose={hideClose ? undefined : onClose}
            />
            <SheetDragContext value={{ pan, drag, listOffset }}>
              <View
                onLayout={({ nativeEvent }) => bodyTop.set(nativeEvent.layout.y)}
                style={{ flexShrink: 1, gap: Space.lg }}
              >
                {scrollable ? <SheetScrollView>{children}</SheetScrollView> : children}
              </View>
            </SheetDragContext>
          </Animated.View>
        </GestureDetector>
      </View>
    </PlatformWindow>
  );
}
