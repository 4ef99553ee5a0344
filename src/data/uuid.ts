import * as Crypto from 'expo-crypto';

/** A random id; the seed only helps where the platform has no generator of its own. */
export function newUuid(seed = '') {
  try {
    return Crypto.randomUUID();
  } catch {
    // A browser offers its generator on secure pages only.
    return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (letter, position: number) => {
      const mixed = seed ? seed.charCodeAt(position % seed.length) : 0;
      const random = Math.floor(Math.random() * 16) ^ mixed;
      return (letter === 'x' ? random & 15 : (random & 3) | 8).toString(16);
    });
  }
}
