import { router, type Href } from 'expo-router';

import { useWhileShown } from '@/ui/navigation';

const PROFILE = '/(tabs)/profile';

let nextPage: Href = PROFILE;

/** Opens the log-in above a page with unsaved work, and afterwards leads back to it. */
export function logInAbove(page: Href) {
  nextPage = page;
  router.push('/(auth)/welcome');
}

export function forgetPageBelow() {
  nextPage = PROFILE;
}

/**
 * Closes the screens of the auth stack and shows the own profile or the work that waits below, unless
 * the person has left already.
 */
export function useCloseAuth() {
  const whileShown = useWhileShown();
  return () => void whileShown(() => router.dismissTo(nextPage));
}
