import AsyncStorage from '@react-native-async-storage/async-storage';

const mockSecrets = new Map<string, string>();
const mockReadSecret = jest.fn(async (name: string) => mockSecrets.get(name) ?? null);

jest.mock('expo-secure-store', () => ({
  getItemAsync: mockReadSecret,
  setItemAsync: async (name: string, value: string) => void mockSecrets.set(name, value),
}));

// The phone's cipher, as strict about its arguments and as loose in its answer as an older Android's.
jest.mock('expo-crypto', () => {
  const crypto: typeof import('node:crypto') = jest.requireActual('node:crypto');
  const toKey = (bytes: Buffer) => ({ bytes, encoded: async () => bytes.toString('base64') });
  return {
    AESEncryptionKey: {
      generate: async () => toKey(crypto.randomBytes(32)),
      import: async (text: string) => toKey(Buffer.from(text, 'base64')),
    },
    AESSealedData: { fromCombined: (bytes: Uint8Array) => Buffer.from(bytes.buffer) },
    async aesEncryptAsync(plain: Uint8Array, key: { bytes: Buffer }) {
      const nonce = crypto.randomBytes(12);
      const cipher = crypto.createCipheriv('aes-256-gcm', key.bytes, nonce);
      const parts = [nonce, cipher.update(plain), cipher.final(), cipher.getAuthTag()];
      return { combined: async () => Buffer.concat(parts).toString('base64') };
    },
    async aesDecryptAsync(sealed: Buffer, key: { bytes: Buffer }) {
      const cipher = crypto.createDecipheriv('aes-256-gcm', key.bytes, sealed.subarray(0, 12));
      cipher.setAuthTag(sealed.subarray(-16));
      const parts = [cipher.update(sealed.subarray(12, -16)), cipher.final(), Buffer.alloc(16)];
      return Uint8Array.from(Buffer.concat(parts));
    },
  };
});

/** The storage as a new run of the app finds it. */
function launch() {
  const stored = AsyncStorage;
  jest.resetModules();
  jest.doMock('@react-native-async-storage/async-storage', () => stored);
  return jest.requireActual<typeof import('./session-storage')>('./session-storage').sessionStorage;
}

const SESSION = JSON.stringify({ access_token: 'token'.repeat(2000), name: 'Íñigo' });

test('a session lies encrypted, outlives the run and is decrypted once', async () => {
  await launch().setItem('session', SESSION);
  expect(atob((await AsyncStorage.getItem('session'))!)).not.toContain('token');

  const storage = launch();
  mockReadSecret.mockClear();
  expect([await storage.getItem('session'), await storage.getItem('session')]).toEqual([
    SESSION,
    SESSION,
  ]);
  expect(mockReadSecret).toHaveBeenCalledTimes(1);
});

test('signing out wins over a save that is still being encrypted', async () => {
  const storage = launch();
  await Promise.all([storage.setItem('session', SESSION), storage.removeItem('session')]);
  expect([await storage.getItem('session'), await launch().getItem('session')]).toEqual([
    null,
    null,
  ]);
});

test('a locked key signs nobody out for good; another phone’s key opens nothing', async () => {
  await launch().setItem('session', SESSION);
  const storage = launch();
  mockReadSecret.mockRejectedValueOnce(new Error('locked'));
  expect(await storage.getItem('session')).toBeNull();
  expect(await storage.getItem('session')).toBe(SESSION);

  mockReadSecret.mockResolvedValueOnce(Buffer.alloc(32).toString('base64'));
  expect(await launch().getItem('session')).toBeNull();
});
