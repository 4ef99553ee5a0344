import type { ListingCardRow } from '@/data/listings/listing';
import type { ActiveLocation } from '@/data/location/active-location';
import type { Category } from '@/data/taxonomy';

export const HOME_SNAPSHOT_STORAGE_KEY = 'brivola:home-snapshot:v2';
export const HOME_SNAPSHOT_MAX_AGE_MS = 12 * 60 * 60 * 1000;
export const HOME_SNAPSHOT_LISTING_LIMIT = 20;

/** A row of the personal feed. */
export type FeedRow = ListingCardRow & {
  category_id: number;
  subcategory_id: number | null;
  item_type_id: number | null;
  condition: string;
  city_id: number | null;
  meetup_place_address: string | null;
  recommendation_request_id: string;
  recommendation_source: string;
};

type StoredCategory = Omit<Category, 'kind'>;

export type HomeSnapshot = {
  version: 2;
  savedAt: number;
  scope: { viewerId: string; placeKey: string };
  listings: FeedRow[];
  categories: StoredCategory[] | null;
};

type Check = (value: unknown) => boolean;

const isText: Check = (value) => typeof value === 'string';
const isFilled: Check = (value) => isText(value) && value !== '';
const isNumber: Check = (value) => Number.isFinite(value);
const isBoolean: Check = (value) => typeof value === 'boolean';
const orNull =
  (check: Check): Check =>
  (value) =>
    value === null || check(value);
const isListOf =
  (check: Check): Check =>
  (value) =>
    Array.isArray(value) && value.every(check);
const isRecordOf =
  (members: Record<string, Check>): Check =>
  (value) =>
    typeof value === 'object' &&
    value !== null &&
    Object.entries(members).every(([name, check]) =>
      check((value as Record<string, unknown>)[name]),
    );

// The start reads this before it shows anything, so no schema library is loaded for it.
const isFeedRow = isRecordOf({
  category_id: isNumber,
  city_id: orNull(isNumber),
  city_name: orNull(isText),
  condition: isText,
  cover_photo_height: orNull(isNumber),
  cover_photo_width: orNull(isNumber),
  created_at: isText,
  distance_m: orNull(isNumber),
  favorite_count: isNumber,
  id: isFilled,
  is_favorited: isBoolean,
  item_type_id: orNull(isNumber),
  meetup_place_address: orNull(isText),
  meetup_place_name: orNull(isText),
  original_price_mxn: orNull(isNumber),
  photo_paths: orNull(isListOf(isText)),
  price_mxn: isNumber,
  recommendation_request_id: isFilled,
  recommendation_source: isText,
  seller_avatar_url: orNull(isText),
  seller_display_name: orNull(isText),
  seller_id: isFilled,
  seller_positive_count: isNumber,
  seller_rating_count: isNumber,
  seller_username: isText,
  subcategory_id: orNull(isNumber),
  title: isText,
  want_count: isNumber,
});

const isSnapshot = isRecordOf({
  version: (value) => value === 2,
  savedAt: isNumber,
  scope: isRecordOf({ viewerId: isFilled, placeKey: isFilled }),
  listings: isListOf(isFeedRow),
  categories: orNull(
    isListOf(isRecordOf({ id: isNumber, slug: isText, name_es: isText, name_en: isText })),
  ),
}) as (value: unknown) => value is HomeSnapshot;

/** Whose feed it is: a viewer at a place. */
export type HomeSnapshotScope = HomeSnapshot['scope'];

type Place = Pick<ActiveLocation, 'lat' | 'lng' | 'cityId'> | null;

const roundToHundredths = (degrees: number) => Math.round(degrees * 100) / 100;

function placeKey(location: Place) {
  if (!location) return 'all';
  if (location.cityId !== null) return `city:${location.cityId}`;
  return `geo:${roundToHundredths(location.lat)}:${roundToHundredths(location.lng)}`;
}

export function createHomeSnapshotScope(userId: string | null, location: Place): HomeSnapshotScope {
  return { viewerId: userId ?? 'anon', placeKey: placeKey(location) };
}

export const homeSnapshotScopeKey = ({ viewerId, placeKey }: HomeSnapshotScope) =>
  `${viewerId}|${placeKey}`;

const homeSnapshotScopesMatch = (a: HomeSnapshotScope, b: HomeSnapshotScope) =>
  homeSnapshotScopeKey(a) === homeSnapshotScopeKey(b);

const textOrNothing = (value: unknown) => (typeof value === 'string' ? value : undefined);

/** With its short names, the rail starts as it will stay. */
const storedMembers = ({ id, slug, name_es, name_en, short_es, short_en }: StoredCategory) => ({
  id,
  slug,
  name_es,
  name_en,
  short_es: textOrNothing(short_es),
  short_en: textOrNothing(short_en),
});

export function parseHomeSnapshot(
  text: string | null,
  scope: HomeSnapshotScope,
  now = Date.now(),
): HomeSnapshot | null {
  if (!text) return null;
  let stored: unknown;
  try {
    stored = JSON.parse(text);
  } catch {
    return null;
  }
  if (!isSnapshot(stored) || stored.listings.length > HOME_SNAPSHOT_LISTING_LIMIT) return null;
  const ageMs = now - stored.savedAt;
  if (ageMs < 0 || ageMs > HOME_SNAPSHOT_MAX_AGE_MS) return null;
  if (!homeSnapshotScopesMatch(stored.scope, scope)) return null;
  const { version, savedAt, listings, categories } = stored;
  return {
    version,
    savedAt,
    scope,
    listings,
    categories: categories?.map(storedMembers) ?? null,
  };
}
