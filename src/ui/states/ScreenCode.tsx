import { useRouteNode } from 'expo-router/build/Route';
import { useEffect, useState, type ReactNode } from 'react';
import { View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { BackButton } from '../controls/HeaderButtons';
import { Loader } from '../controls/Loader';
import { useScreenStyle } from '../device';
import { useIsShown } from '../navigation';
import { useSecondTapSwallowed } from '../overlays/TapShield';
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
  const isShown = useIsShown();
  useSecondTapSwallowed();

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

/** The `screenLayout` of every stack. */
export const stackScreenLayout = ({ route, options, children }: ScreenLayoutProps) => (
  <ScreenCode name={route.name} needsBack={options.headerShown === false}>
    {children}
  </ScreenCode>
);

/** A browser would leave a covered tab within reach of the keys. */
function KeyBarrier({ children }: { children: ReactNode }) {
  const inert = { inert: !useIsScreenShown() };
  return (
    <View {...inert} style={{ flex: 1 }}>
      {children}
    </View>
  );
}

/** The `screenLayout` of the tabs, which are their own way back. */
export function tabScreenLayout({ route, children }: ScreenLayoutProps) {
  const screen = (
    <ScreenCode name={route.name} needsBack={false}>
      {children}
    </ScreenCode>
  );
  return process.env.EXPO_OS === 'web' ? <KeyBarrier>{screen}</KeyBarrier> : screen;
}
