import { NavigationContext } from 'expo-router/react-navigation';
import { use, useSyncExternalStore } from 'react';

/** Whether the screen around a component is the one shown. Outside the screens the answer is yes. */
export function useIsScreenShown() {
  const navigation = use(NavigationContext);

  function subscribe(listener: () => void) {
    const stops = [
      navigation?.addListener('focus', listener),
      navigation?.addListener('blur', listener),
    ];
    return () => stops.forEach((stop) => stop?.());
  }

  return useSyncExternalStore(subscribe, () => navigation?.isFocused() ?? true);
}
