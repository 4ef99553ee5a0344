import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';

const MINUTE_MS = 60_000;

function eachMinute(ask: () => void) {
  const clock = setInterval(ask, MINUTE_MS);
  // Timers stand still while a phone sleeps.
  const returns = AppState.addEventListener('change', ask);
  return () => {
    clearInterval(clock);
    returns.remove();
  };
}

/**
 * What the time has a say in, such as "today": asked again each minute and when the app returns, and
 * drawn again only when the answer is another. Called plainly, the compiler would remember it.
 */
export const useAsOfNow = <Answer>(ask: () => Answer) => useSyncExternalStore(eachMinute, ask, ask);
