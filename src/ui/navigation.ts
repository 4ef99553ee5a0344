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

/** Changes this page's address; the router would change the one on show, which may be another by then. */
export const useSetParams = <Params extends object>() =>
  useNavigation<{ setParams: (params: Params) => void }>().setParams;

/** Asks, whenever it is called, whether this screen is the one shown. */
export function useAskIfShown() {
  const navigation = useNavigation();
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  return () => isMounted.current && navigation.isFocused();
}

/**
 * For what follows an answer: `whileShown(goBack)` acts only if this screen has been the one shown
 * ever since the tap, and tells whether it did.
 */
export function useWhileShown() {
  const navigation = useNavigation();
  const isShown = useAskIfShown();
  const latestVisit = useRef(0);
  // What a tap hands over belongs to the visit in which it was drawn.
  const [visit, setVisit] = useState(0);
  useEffect(
    () => navigation.addListener('blur', () => setVisit((latestVisit.current += 1))),
    [navigation],
  );

  return (act: () => void) => {
    const isSameVisit = isShown() && visit === latestVisit.current;
    if (isSameVisit) act();
    return isSameVisit;
  };
}

/** Names the browser's tab after a screen whose header doesn't say it. */
export function useScreenTitle(title: string | null | undefined) {
  const navigation = useNavigation();
  useEffect(() => {
    if (title) navigation.setOptions({ windowTitle: title });
  }, [navigation, title]);
}
