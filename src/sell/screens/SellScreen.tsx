import { Redirect } from 'expo-router';

/** The sell tab has no screen of its own. */
export function SellScreen() {
  return <Redirect href="/listing/new" />;
}
