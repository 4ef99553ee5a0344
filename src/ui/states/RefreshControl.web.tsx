import { NavigationContext } from 'expo-router/react-navigation';
import { use, useEffect, useEffectEvent, useRef, useState, type RefObject } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { Loader } from '../controls/Loader';
import { useTheme } from '../theme';
import { Motion, Radius, Shadows } from '../tokens';
import { watchPulls } from './finger-pulls';
import type { RefreshControlProps } from './RefreshControl';

const DISC_SIZE = 40;
const REST_AT = 56;
const FEED_AWAY_MS = 60_000;

const scrollerIn = (frame: RefObject<View | null>) =>
  (frame.current as unknown as HTMLElement).firstElementChild as HTMLElement;

/** A mouse can't pull: its list is read again when the window or the screen gets the focus back. */
function useRefreshOnFocus(onRefresh?: () => void, onReturn?: () => void) {
  const isFeed = onReturn !== undefined;
  const navigation = use(NavigationContext);
  const refresh = useEffectEvent((awayMs: number) => {
    if (navigation?.isFocused() === false) return;
    if (!onReturn) onRefresh?.();
    else if (awayMs >= FEED_AWAY_MS) onReturn();
  });

  useEffect(() => {
    if (!matchMedia('(hover: hover)').matches) return;
    let leftAt: number | undefined;
    const leave = () => (leftAt = Date.now());
    const comeBack = () => {
      if (leftAt !== undefined) refresh(Date.now() - leftAt);
      leftAt = undefined;
    };
    const listening = new AbortController();
    window.addEventListener('blur', leave, { signal: listening.signal });
    window.addEventListener('focus', comeBack, { signal: listening.signal });
    // Whoever comes back from a listing expects the feed as they left it.
    const stops = isFeed
      ? []
      : [navigation?.addListener('blur', leave), navigation?.addListener('focus', comeBack)];
    return () => {
      listening.abort();
      for (const stop of stops) stop?.();
    };
  }, [navigation, isFeed]);
}

/** Browsers have none of their own for a list that scrolls inside the page. */
export function RefreshControl({
  refreshing,
  onRefresh,
  progressViewOffset = 0,
  onReturn,
  style,
  children,
}: RefreshControlProps) {
  const theme = useTheme();
  const frame = useRef<View>(null);
  const pull = useSharedValue(0);
  const [phase, setPhase] = useState<'idle' | 'pulling' | 'released'>('idle');
  const isShown = phase === 'pulling' || (phase === 'released' && refreshing);
  if (phase === 'released' && !refreshing) setPhase('idle');
  useRefreshOnFocus(onRefresh, onReturn);

  const release = useEffectEvent((distance: number) => {
    if (distance >= REST_AT) onRefresh?.();
    pull.set(withTiming(REST_AT, { duration: Motion.quick }));
    setPhase('released');
  });

  useEffect(
    () =>
      watchPulls(scrollerIn(frame), {
        onPull(distance) {
          pull.set(distance);
          setPhase('pulling');
        },
        onRelease: (distance) => release(distance),
      }),
    [pull],
  );

  const place = useAnimatedStyle(() => ({
    opacity: Math.min(1, pull.get() / REST_AT),
    transform: [{ translateY: pull.get() - DISC_SIZE }],
  }));

  return (
    <View ref={frame} style={style}>
      {children}
      {isShown && (
        <Animated.View
          testID="refreshing"
          style={[
            {
              position: 'absolute',
              top: progressViewOffset,
              alignSelf: 'center',
              alignItems: 'center',
              justifyContent: 'center',
              width: DISC_SIZE,
              height: DISC_SIZE,
              borderWidth: 1,
              borderColor: theme.border,
              borderRadius: Radius.pill,
              backgroundColor: theme.surface,
              pointerEvents: 'none',
              ...Shadows.floating,
            },
            place,
          ]}
        >
          <Loader size={22} />
        </Animated.View>
      )}
    </View>
  );
}
