import { randomUUID } from 'expo-crypto';

import { supabase } from '@/data/backend';

export type PlaceSuggestion = {
  placeId: string;
  name: string;
  address?: string;
  /** Why the place is a safe one to meet. */
  category?: 'metro' | 'train' | 'bus' | 'mall' | 'store' | 'bank' | 'police';
  source: string;
};

export type PickedPlace = {
  provider: 'google' | 'current';
  placeId: string | null;
  name: string;
  address: string | null;
  lat: number;
  lng: number;
};

export type NearbyIntent = 'any' | 'safe_meetup';

type Point = { lat: number; lng: number };

type PlacesAnswer = {
  suggestions?: Omit<PlaceSuggestion, 'source'>[];
  source?: string;
  place?: PickedPlace;
  error?: string;
};

async function askPlaces(body: Record<string, unknown>): Promise<PlacesAnswer> {
  const { data, error } = await supabase.functions.invoke<PlacesAnswer>('google-places', { body });
  if (error) throw error;
  if (data?.error) throw new Error(data.error);
  return data ?? {};
}

const withSource = ({ suggestions = [] }: PlacesAnswer, source: string): PlaceSuggestion[] =>
  suggestions.map((suggestion) => ({ ...suggestion, source }));

export async function searchPlaces(
  query: string,
  sessionToken: string,
  bias?: Point | null,
): Promise<PlaceSuggestion[]> {
  const answer = await askPlaces({
    action: 'autocomplete',
    query,
    sessionToken,
    ...(bias && { bias: { lat: bias.lat, lng: bias.lng } }),
  });
  return withSource(answer, answer.source ?? 'autocomplete');
}

export async function searchNearbyPlaces(
  lat: number,
  lng: number,
  intent: NearbyIntent = 'any',
): Promise<PlaceSuggestion[]> {
  const answer = await askPlaces({
    action: 'nearby',
    lat,
    lng,
    ...(intent === 'safe_meetup' && { intent }),
  });
  return withSource(answer, 'nearby');
}

export async function getPlaceDetails(
  placeId: string,
  sessionToken?: string | null,
): Promise<PickedPlace> {
  const { place } = await askPlaces({
    action: 'details',
    placeId,
    ...(sessionToken && { sessionToken }),
  });
  if (!place) throw new Error('place_not_found');
  return place;
}

export const googleMapsUrl = ({ lat, lng }: Point) =>
  `https://www.google.com/maps/search/?api=1&query=${lat},${lng}`;

/** Ties the searches of one opening of the picker to the choice that ends it. */
export function createPlacesSessionToken(): string {
  try {
    return randomUUID();
  } catch {
    // Browsers make UUIDs only on encrypted pages.
    const digits = () => Math.random().toString(36).slice(2);
    return `${Date.now()}-${digits()}-${digits()}`;
  }
}
