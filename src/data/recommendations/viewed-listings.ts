import AsyncStorage from '@react-native-async-storage/async-storage';

import { createOrder } from '../in-order';

const STORAGE_KEY = 'brivola:recent-listings:v1';
const MAX_LISTINGS = 40;

const isListingId = (value: unknown): value is string =>
  typeof value === 'string' && value.length >= 1 && value.length <= 64;

/** What somebody without an account has looked at on this device, newest first. */
export async function recentListingIds(): Promise<string[]> {
  try {
    const stored: unknown = JSON.parse((await AsyncStorage.getItem(STORAGE_KEY)) ?? '[]');
    return Array.isArray(stored) ? stored.filter(isListingId).slice(0, MAX_LISTINGS) : [];
  } catch {
    return [];
  }
}

const inOrder = createOrder();

export async function rememberViewedListing(listingId: string) {
  if (!isListingId(listingId)) return;
  await inOrder(async () => {
    const known = await recentListingIds();
    if (known[0] === listingId) return;
    const next = [listingId, ...known.filter((id) => id !== listingId)].slice(0, MAX_LISTINGS);
    await AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(next)).catch(() => {});
  });
}

export async function clearRecentListings() {
  await inOrder(() => AsyncStorage.removeItem(STORAGE_KEY).catch(() => {}));
}
