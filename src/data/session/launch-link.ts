import AsyncStorage from '@react-native-async-storage/async-storage';
import { getInitialURL } from 'expo-linking';

const STORAGE_KEY = 'brivola:used-links';
const KEPT = 10;

const readUsedLinks = async (): Promise<string[]> =>
  JSON.parse((await AsyncStorage.getItem(STORAGE_KEY).catch(() => null)) ?? '[]');

/**
 * The link that opened the app, if one did. Android hands it over again, days later, to an app that
 * is reopened from the recent ones: the newest link, or the one that had started the app before.
 */
export async function getLaunchLink() {
  const used = await readUsedLinks();
  const link = await getInitialURL();
  return link && used.includes(link) ? null : link;
}

async function addUsedLink(link: string) {
  const used = new Set([link, ...(await readUsedLinks())]);
  await AsyncStorage.setItem(STORAGE_KEY, JSON.stringify([...used].slice(0, KEPT)));
}

export const rememberUsedLink = (link: string) => void addUsedLink(link).catch(() => undefined);
