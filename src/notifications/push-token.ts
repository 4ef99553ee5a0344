import AsyncStorage from '@react-native-async-storage/async-storage';
import Constants from 'expo-constants';
import { isDevice } from 'expo-device';
import type { DevicePushToken } from 'expo-notifications';

import { supabase } from '@/data/backend';
import { createOrder } from '@/data/in-order';

import { loadPushService } from './push/service';
import { getPushEnabled, setPushEnabled } from './push/switch';

/** The token that this device last registered, and for whom. */
const TOKEN_KEY = 'brivola:push-token';

/** A build without one has no pushes. */
const projectId = () => Constants.expoConfig?.extra?.eas?.projectId as string | undefined;

const canRegister = () => isDevice && Boolean(projectId());

async function readRegistration(): Promise<{ userId: string; token: string } | null> {
  try {
    return JSON.parse((await AsyncStorage.getItem(TOKEN_KEY)) ?? 'null');
  } catch {
    return null;
  }
}

async function isPermitted() {
  const { status } = await (await loadPushService()).getPermissionsAsync();
  return status === 'granted';
}

async function readCurrentToken(devicePushToken?: DevicePushToken) {
  const { getExpoPushTokenAsync } = await loadPushService();
  return (await getExpoPushTokenAsync({ projectId: projectId(), devicePushToken })).data;
}

async function deleteRows(token: string) {
  const { error } = await supabase.from('push_tokens').delete().eq('token', token);
  if (error) throw error;
}

async function storePushToken(userId: string, token: string) {
  const { error } = await supabase
    .from('push_tokens')
    .upsert({ user_id: userId, token, platform: 'android' }, { onConflict: 'user_id,token' });
  if (error) throw error;
  const previous = (await readRegistration())?.token;
  if (previous && previous !== token) await deleteRows(previous);
  await AsyncStorage.setItem(TOKEN_KEY, JSON.stringify({ userId, token }));
}

/** Asks for the permission when it is missing; a refusal is no failure. */
export async function registerPushToken(userId: string) {
  if (!canRegister()) return;
  if (!(await isPermitted())) {
    const { status } = await (await loadPushService()).requestPermissionsAsync();
    if (status !== 'granted') return;
  }
  await storePushToken(userId, await readCurrentToken());
}

// The permission prompt ends with a return to the app, whose sync must find the switch as it was set.
const inOrder = createOrder();

/** Turns pushes on this device on or off. After a failure the switch is where it was. */
export const switchPush = (userId: string | null, enabled: boolean) =>
  inOrder(async () => {
    if (!enabled) await unregisterPushToken();
    else if (userId) await registerPushToken(userId);
    await setPushEnabled(enabled);
  });

export const registerPushTokenIfWanted = (userId: string) =>
  inOrder(async () => {
    if (await getPushEnabled()) await registerPushToken(userId);
  });

/** Brings the backend in line with the permission, the switch and the token, without asking anything. */
export const syncPushToken = (userId: string, devicePushToken?: DevicePushToken) =>
  inOrder(() => alignRegistration(userId, devicePushToken));

async function alignRegistration(userId: string, devicePushToken?: DevicePushToken) {
  if (!canRegister()) return;
  const [permitted, enabled] = await Promise.all([isPermitted(), getPushEnabled()]);
  const last = await readRegistration();
  // Somebody who signed out without a network has left a row, which only a new owner's row removes.
  const isAnothers = last !== null && last.userId !== userId;
  if (permitted && enabled) {
    const token = await readCurrentToken(devicePushToken);
    if (isAnothers || token !== last?.token) await storePushToken(userId, token);
  } else if (!devicePushToken) {
    if (isAnothers) await storePushToken(userId, last.token);
    await unregisterPushToken();
  }
}

/** Ends the pushes to this device. Runs before signing out: people can only remove their own rows. */
export async function unregisterPushToken(): Promise<void> {
  if (!isDevice) return;
  let token = (await readRegistration())?.token;
  if (!token && projectId() && (await isPermitted())) token = await readCurrentToken();
  if (!token) return;
  await deleteRows(token);
  await AsyncStorage.removeItem(TOKEN_KEY);
}

/**
 * A change carries the platform's own token, which the relay can't send to: it is exchanged first.
 * Reading a token announces one too, so nothing here may read it anew.
 */
export function subscribeToPushTokenRotation(userId: string) {
  if (!isDevice) return () => {};
  const subscription = loadPushService().then(({ addPushTokenListener }) =>
    addPushTokenListener((token) => void syncPushToken(userId, token).catch(() => {})),
  );
  subscription.catch(() => {});
  return () => void subscription.then((listener) => listener.remove()).catch(() => {});
}
