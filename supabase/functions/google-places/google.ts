import type { Category, Place, Point, Suggestion } from './place.ts';
import { MAX_ADDRESS, MAX_NAME, MAX_SUGGESTIONS } from './place.ts';

const key = Deno.env.get('GOOGLE_PLACES_KEY') ?? '';
const address = Deno.env.get('GOOGLE_PLACES_URL') ?? 'https://places.googleapis.com';

export const isAvailable = Boolean(key);

const TIMEOUT_MS = 10_000;
const BIAS_METERS = 50_000;
const NEARBY_METERS = 5_000;

const categories: Record<string, Category> = {
  subway_station: 'metro',
  light_rail_station: 'metro',
  train_station: 'train',
  bus_station: 'bus',
  shopping_mall: 'mall',
  supermarket: 'store',
  bank: 'bank',
  police: 'police',
};

const circle = ({ lat, lng }: Point, radius: number) => ({
  circle: { center: { latitude: lat, longitude: lng }, radius },
});

async function ask(path: string, fields: string, body?: object) {
  const answer = await fetch(`${address}/v1/${path}`, {
    method: body ? 'POST' : 'GET',
    signal: AbortSignal.timeout(TIMEOUT_MS),
    headers: {
      'Content-Type': 'application/json',
      'X-Goog-Api-Key': key,
      'X-Goog-FieldMask': fields,
    },
    body: body && JSON.stringify({ languageCode: 'es', regionCode: 'MX', ...body }),
  });
  if (answer.ok) return answer.json();
  await answer.body?.cancel();
  if (answer.status === 404) return null;
  throw new Error(`The place service answered ${answer.status}`);
}

type Found = {
  id: string;
  displayName?: { text: string };
  formattedAddress?: string;
  types?: string[];
  location: { latitude: number; longitude: number };
};

const findCategory = (types: string[] = []) =>
  types.map((type) => categories[type]).find((category) => category !== undefined);

type Prediction = {
  placeId: string;
  types?: string[];
  structuredFormat: { mainText: { text: string }; secondaryText?: { text: string } };
};

export async function search(query: string, bias?: Point, sessionToken?: string) {
  const answer = await ask('places:autocomplete', '*', {
    input: query,
    sessionToken: readToken(sessionToken),
    includedRegionCodes: ['mx'],
    ...(bias && { locationBias: circle(bias, BIAS_METERS) }),
  });
  const found: { placePrediction?: Prediction }[] = answer?.suggestions ?? [];
  return found.flatMap(({ placePrediction: place }): Suggestion[] =>
    place
      ? [
          {
            placeId: place.placeId,
            name: place.structuredFormat.mainText.text.slice(0, MAX_NAME),
            address: place.structuredFormat.secondaryText?.text.slice(0, MAX_ADDRESS),
            category: findCategory(place.types),
          },
        ]
      : [],
  );
}

export async function findNearby(point: Point, isSafe: boolean): Promise<Suggestion[]> {
  const answer = await ask(
    'places:searchNearby',
    'places.id,places.displayName,places.formattedAddress,places.types',
    {
      locationRestriction: circle(point, NEARBY_METERS),
      rankPreference: 'DISTANCE',
      maxResultCount: MAX_SUGGESTIONS,
      ...(isSafe && { includedTypes: Object.keys(categories) }),
    },
  );
  const found: Found[] = answer?.places ?? [];
  return found.map((place) => ({
    placeId: place.id,
    name: nameOf(place),
    address: place.formattedAddress?.slice(0, MAX_ADDRESS),
    category: findCategory(place.types),
  }));
}

export async function readDetails(placeId: string, sessionToken?: string): Promise<Place | null> {
  const token = readToken(sessionToken);
  const query = new URLSearchParams({ languageCode: 'es', ...(token && { sessionToken: token }) });
  const place: Found | null = await ask(
    `places/${encodeURIComponent(placeId)}?${query}`,
    'id,displayName,formattedAddress,location',
  );
  if (!place) return null;
  return {
    provider: 'google',
    placeId: place.id,
    name: nameOf(place),
    address: place.formattedAddress?.slice(0, MAX_ADDRESS) ?? null,
    lat: place.location.latitude,
    lng: place.location.longitude,
  };
}

const nameOf = ({ displayName, formattedAddress = '' }: Found) =>
  (displayName?.text || formattedAddress).slice(0, MAX_NAME);

/** The service refuses the whole request for a longer token. */
const readToken = (token?: string) => (token && /^[\w-]{1,36}$/.test(token) ? token : undefined);
