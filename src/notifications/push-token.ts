import AsyncStorage from '@react-native-async-storage/async-storage';
import Constants from 'expo-constants';
import { isDevice } from 'expo-device';

import { supabase } from '@/data/backend';

/** The token that this device last registered. */
const TOKEN_KEY = 'brivola:push-token';

async function readCurrentToken(projectId: string) {
  const { getExpoPushTokenAsync, getPermissionsAsync } = await import('expo-notifications');
  const { status } = await getPermissionsAsync();
  return status === 'granted' ? (await getExpoPushTokenAsync({ projectId })).data : null;
}

/** Ends the pushes to this device. Runs before signing out: people can only remove their own rows. */
export async function unregisterPushToken(): Promise<void> {
  if (!isDevice) return;
  const stored = await AsyncStorage.getItem(TOKEN_KEY).catch(() => null);
  const projectId = Constants.expoConfig?.extra?.eas?.projectId as string | undefined;
  const token = stored ?? (projectId ? await readCurrentToken(projectId) : null);
  if (!token) return;
  const { error } = await supabase.from('push_tokens').delete().eq('token', token);
  if (error) throw error;
  await AsyncStorage.removeItem(TOKEN_KEY);
}
