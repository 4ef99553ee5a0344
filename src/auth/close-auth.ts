import { router } from 'expo-router';

/** Closes the screens of the auth stack and shows the own profile. */
export const closeAuth = () => router.dismissTo('/(tabs)/profile');
