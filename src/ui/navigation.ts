import { useNavigation, useRouter, type Href } from 'expo-router';
import { useEffect, useRef, useState } from 'react';

/** Goes back, or to `fallback` on a screen that was opened directly. */
export function useGoBack(fallback: Href = '/') {
  const router = useRouter();
  return () => {
    if (router.canGoBack()) router.back();
    else router.replace(fallback);
  };
}

/**
 * For what follows an answer: `whileShown(goBack)` acts only if this screen has been the one shown
 * ever since the tap, and tells whether it did.
 */
export function useWhileShown() {
  const navigation = useNavigation();
  const isMounted = useRef(false);
  const latestVisit = useRef(0);
  // What a tap hands over belongs to the visit in which it was drawn.
  const [visit, setVisit] = useState(0);

  useEffect(() => {
    isMounted.current = true;
    const stop = navigation.addListener('blur', () => setVisit((latestVisit.current += 1)));
    return () => {
      isMounted.current = false;
      stop();
    };
  }, [navigation]);

  return (act: () => void) => {
    const isShown = isMounted.current && navigation.isFocused() && visit === latestVisit.current;
    if (isShown) act();
    return isShown;
  };
}

/** Names the browser's tab after a screen whose header doesn't say it. */
export function useScreenTitle(title: string | null | undefined) {
  const navigation = useNavigation();
  useEffect(() => {
    if (title) navigation.setOptions({ windowTitle: title });
  }, [navigation, title]);
}
