import { router } from 'expo-router';

import { useWhileShown } from '@/ui/navigation';

/** Closes the screens of the auth stack and shows the own profile, unless the person has left already. */
export function useCloseAuth() {
  const whileShown = useWhileShown();
  return () => void whileShown(() => router.dismissTo('/(tabs)/profile'));
}
