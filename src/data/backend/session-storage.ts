import AsyncStorage from '@react-native-async-storage/async-storage';
import { AESEncryptionKey, AESSealedData, aesDecryptAsync, aesEncryptAsync } from 'expo-crypto';
import * as SecureStore from 'expo-secure-store';

import { createOrder } from '@/data/in-order';

const KEY_NAME = 'brivola.session-key';
const KEY_OPTIONS = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

// A save still being encrypted must not overtake the sign-out that follows it.
const inOrder = createOrder();

// The client asks for the session before every request, and the secure store is slow.
const known = new Map<string, string | null>();

async function readKey() {
  const stored = await SecureStore.getItemAsync(KEY_NAME, KEY_OPTIONS).catch(() => null);
  return stored ? AESEncryptionKey.import(stored, 'base64') : null;
}

async function createKey() {
  const key = await AESEncryptionKey.generate();
  await SecureStore.setItemAsync(KEY_NAME, await key.encoded('base64'), KEY_OPTIONS);
  return key;
}

async function decrypt(sealed: string): Promise<string | undefined> {
  const key = await readKey();
  if (!key) return undefined;
  try {
    // Android takes bytes only here, whatever the types allow.
    const bytes = Uint8Array.from(atob(sealed), (character) => character.charCodeAt(0));
    const plain = await aesDecryptAsync(AESSealedData.fromCombined(bytes), key);
    // Older Androids answer with zeros behind the text, as many as its seal was long.
    return new TextDecoder().decode(plain).replace(/\0+$/, '');
  } catch {
    // Restored from another phone's backup: the person signs in again.
    return undefined;
  }
}

/**
 * Where the backend client keeps the session. A session outgrows what the secure store takes, so
 * that one holds a key only and the encrypted session lies in the ordinary storage.
 */
export const sessionStorage = {
  getItem: (name: string) =>
    inOrder(async () => {
      if (!known.has(name)) {
        const sealed = await AsyncStorage.getItem(name);
        const value = sealed === null ? null : await decrypt(sealed);
        // A key that is locked away now may be there the next time.
        if (value !== undefined) known.set(name, value);
      }
      return known.get(name) ?? null;
    }),
  setItem: (name: string, value: string) =>
    inOrder(async () => {
      known.set(name, value);
      const key = (await readKey()) ?? (await createKey());
      const sealed = await aesEncryptAsync(new TextEncoder().encode(value), key);
      await AsyncStorage.setItem(name, await sealed.combined('base64'));
    }),
  removeItem: (name: string) =>
    inOrder(() => {
      known.set(name, null);
      return AsyncStorage.removeItem(name);
    }),
};
