import { useNavigation, useRouter, type Href } from 'expo-router';
import { useEffect, useRef } from 'react';

/** Goes back, or to `fallback` on a screen that was opened directly. */
export function useGoBack(fallback: Href = '/') {
  const router = useRouter();
  return () => {
    if (router.canGoBack()) router.back();
    else router.replace(fallback);
  };
}

/**
 * For what follows an answer: `whileShown(goBack)` acts only if this screen is still the one shown,
 * and tells whether it did.
 */
export function useWhileShown() {
  const navigation = useNavigation();
  const isMounted = useRef(false);

  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);

  return (act: () => void) => {
    const isShown = isMounted.current && navigation.isFocused();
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
