import AsyncStorage from '@react-native-async-storage/async-storage';
import { AESEncryptionKey, AESSealedData, aesDecryptAsync, aesEncryptAsync } from 'expo-crypto';
import * as SecureStore from 'expo-secure-store';

import { createOrder } from '@/data/in-order';

const KEY_NAME = 'brivola.session-key';
const KEY_OPTIONS = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

// A save still being encrypted must not overtake the sign-out that follows it.
const inOrder = createOrder();

async function readKey() {
  const stored = await SecureStore.getItemAsync(KEY_NAME, KEY_OPTIONS).catch(() => null);
  return stored ? AESEncryptionKey.import(stored, 'base64') : null;
}

async function createKey() {
  const key = await AESEncryptionKey.generate();
  await SecureStore.setItemAsync(KEY_NAME, await key.encoded('base64'), KEY_OPTIONS);
  return key;
}

/**
 * Where the backend client keeps the session. A session outgrows what the secure store takes, so
 * that one holds a key only and the encrypted session lies in the ordinary storage.
 */
export const sessionStorage = {
  getItem: (name: string) =>
    inOrder(async () => {
      const sealed = await AsyncStorage.getItem(name);
      const key = sealed && (await readKey());
      if (!sealed || !key) return null;
      try {
        const bytes = await aesDecryptAsync(AESSealedData.fromCombined(sealed), key);
        return new TextDecoder().decode(bytes);
      } catch {
        // Restored from another phone's backup: the person signs in again.
        return null;
      }
    }),
  setItem: (name: string, value: string) =>
    inOrder(async () => {
      const key = (await readKey()) ?? (await createKey());
      const sealed = await aesEncryptAsync(new TextEncoder().encode(value), key);
      await AsyncStorage.setItem(name, await sealed.combined('base64'));
    }),
  removeItem: (name: string) => inOrder(() => AsyncStorage.removeItem(name)),
};
