import { useAuth } from '.';

/** True once it is known that nobody is signed in. */
export function useIsSignedOut() {
  const { session, isLoading } = useAuth();
  return !session && !isLoading;
}
