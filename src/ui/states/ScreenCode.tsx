import { useRouteNode } from 'expo-router/build/Route';
import { useEffect, useRef, useState, type ReactNode } from 'react';
import { View, type FocusEvent } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { BackButton } from '../controls/HeaderButtons';
import { Loader } from '../controls/Loader';
import { useScreenStyle } from '../device';
import { useAskIfShown } from '../navigation';
import { swallowSecondTap } from '../overlays/TapShield';
import { Layout, Motion, Space } from '../tokens';
import { useIsScreenShown } from '../useIsScreenShown';
import { LoadErrorState } from './LoadErrorState';

/** A new version of the web app takes the files of the former one away. */
async function hasNewVersion() {
  const page = await fetch('/', { cache: 'no-store' }).then((answer) => answer.text());
  const entry = document.querySelector('script[src*="/entry-"]')?.getAttribute('src');
  return !!entry && page.includes('/entry-') && !page.includes(entry);
}

/** Fetches the code of a navigator's screen; a promise only while that code isn't there. */
export function useScreenLoader() {
  const navigator = useRouteNode();
  return (name: string): Promise<unknown> | undefined => {
    const code = navigator?.children.find(({ route }) => route === name)?.loadRoute();
    return code instanceof Promise ? code : undefined;
  };
}

type ScreenCodeProps = { name: string; needsBack: boolean; children: ReactNode };

/** The router would wait for a screen's code with a blank page, and never forget that it was lost. */
function ScreenCode({ name, needsBack, children }: ScreenCodeProps) {
  const load = useScreenLoader();
  const screenStyle = useScreenStyle();
  const [loading, setLoading] = useState(() => load(name));
  const [hasFailed, setHasFailed] = useState(false);
  const [isOutdated, setIsOutdated] = useState(false);
  const isShown = useAskIfShown();
  useEffect(() => swallowSecondTap(), []);

  useEffect(() => {
    loading?.then(
      () => setLoading(undefined),
      () => setHasFailed(true),
    );
  }, [loading]);

  function tryAgain() {
    setHasFailed(false);
    setLoading(load(name));
  }

  useEffect(() => {
    if (!hasFailed || process.env.EXPO_OS !== 'web') return;
    window.addEventListener('online', tryAgain);
    return () => window.removeEventListener('online', tryAgain);
  });

  async function retry() {
    tryAgain();
    setIsOutdated(await hasNewVersion().catch(() => false));
  }

  // The answer may come late, when the screen is there after all or the person is elsewhere.
  useEffect(() => {
    if (hasFailed && isOutdated && isShown()) window.location.reload();
  }, [hasFailed, isOutdated, isShown]);

  if (!loading) return children;
  return (
    <View style={[screenStyle, { backgroundColor: 'transparent' }]}>
      {needsBack && (
        <View style={{ alignSelf: 'flex-start', padding: Space.sm }}>
          <BackButton />
        </View>
      )}
      {hasFailed ? (
        <LoadErrorState onRetry={() => void retry()} />
      ) : (
        <Animated.View entering={FadeIn.delay(Motion.quick)} style={Layout.centered}>
          <Loader />
        </Animated.View>
      )}
    </View>
  );
}

export type ScreenLayoutProps = {
  route: { name: string };
  options: { headerShown?: boolean };
  children: ReactNode;
};

/**
 * A browser would leave a covered tab within reach of the keys, and begin at the top of a page that is shown
 * again: here the keys go on where they were. Not for whoever clicks, nor in a field, which would bring up a
 * phone's keyboard.
 */
function KeyBarrier({ children }: { children: ReactNode }) {
  const isShown = useIsScreenShown();
  const latest = useRef<HTMLElement>(null);

  useEffect(() => {
    const isLost = document.activeElement === document.body;
    if (isShown && isLost) latest.current?.focus({ preventScroll: true });
  }, [isShown]);

  function note({ target }: FocusEvent) {
    const element = target as unknown as HTMLElement;
    latest.current = element.matches(':focus-visible:not(input, textarea)') ? element : null;
  }
  const inert = { inert: !isShown };
  return (
    <View {...inert} onFocus={note} style={{ display: 'contents' }}>
      {children}
    </View>
  );
}

function layOut({ route, children }: ScreenLayoutProps, needsBack: boolean) {
  const screen = (
    <ScreenCode name={route.name} needsBack={needsBack}>
      {children}
    </ScreenCode>
  );
  return process.env.EXPO_OS === 'web' ? <KeyBarrier>{screen}</KeyBarrier> : screen;
}

/** The `screenLayout` of every stack. */
export const stackScreenLayout = (props: ScreenLayoutProps) =>
  layOut(props, props.options.headerShown === false);

/** The `screenLayout` of the tabs, which are their own way back. */
export const tabScreenLayout = (props: ScreenLayoutProps) => layOut(props, false);
