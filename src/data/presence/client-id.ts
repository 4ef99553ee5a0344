import { randomUUID } from 'expo-crypto';

/** Tells this run of the app from the person's other devices. */
export const readClientId = (): string => randomUUID();
