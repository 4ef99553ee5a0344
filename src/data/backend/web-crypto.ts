import { digest, getRandomValues, randomUUID } from 'expo-crypto';

// Phones have none. The backend client would then draw the secret of a sign-in from `Math.random`
// and put it into the sign-in's address as it is, in place of its hash.
globalThis.crypto ??= { getRandomValues, randomUUID, subtle: { digest } } as unknown as Crypto;
