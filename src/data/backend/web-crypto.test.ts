import { createHash } from 'node:crypto';

import { createClient } from '@supabase/supabase-js';

jest.mock('expo-crypto', () => {
  const { webcrypto } = jest.requireActual('node:crypto');
  return {
    getRandomValues: (array: Uint32Array) => webcrypto.getRandomValues(array),
    digest: (name: string, bytes: Uint8Array) => webcrypto.subtle.digest(name, bytes),
  };
});

test("the address of a phone's sign-in carries only the hash of its secret", async () => {
  Reflect.deleteProperty(globalThis, 'crypto');
  jest.requireActual('./web-crypto');
  let secret = '';
  const { auth } = createClient('http://localhost', 'key', {
    auth: {
      flowType: 'pkce',
      autoRefreshToken: false,
      storage: {
        getItem: () => null,
        setItem: (_name, value) => void (secret = JSON.parse(value)),
        removeItem() {},
      },
    },
  });

  const { data } = await auth.signInWithOAuth({
    provider: 'apple',
    options: { skipBrowserRedirect: true },
  });

  const challenge = new URL(data.url!).searchParams.get('code_challenge');
  expect(challenge).toBe(createHash('sha256').update(secret).digest('base64url'));
});
