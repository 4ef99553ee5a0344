import { Redirect } from 'expo-router';

/** An old development address that installed apps may still link to. */
export function TextLayoutGalleryScreen() {
  return <Redirect href="/" />;
}
