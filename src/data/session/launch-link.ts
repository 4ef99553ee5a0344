import AsyncStorage from '@react-native-async-storage/async-storage';
import { getInitialURL } from 'expo-linking';

const STORAGE_KEY = 'brivola:used-link';

/**
 * The link that opened the app, if one did. Android hands it over again, days later, to an app that
 * is reopened from the recent ones.
 */
export async function getLaunchLink() {
  const used = await AsyncStorage.getItem(STORAGE_KEY).catch(() => null);
  const link = await getInitialURL();
  return link === used ? null : link;
}

export const rememberUsedLink = (link: string) =>
  void AsyncStorage.setItem(STORAGE_KEY, link).catch(() => undefined);
