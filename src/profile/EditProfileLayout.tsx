import { Stack } from 'expo-router';

/** The stack of the profile's editors. */
export function EditProfileLayout() {
  return <Stack screenOptions={{ headerShown: false }} />;
}
