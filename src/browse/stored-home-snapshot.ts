import { z } from 'zod';

import type { ActiveLocation } from '@/data/location/active-location';

export const HOME_SNAPSHOT_STORAGE_KEY = 'brivola:home-snapshot:v2';
export const HOME_SNAPSHOT_MAX_AGE_MS = 12 * 60 * 60 * 1000;
export const HOME_SNAPSHOT_LISTING_LIMIT = 20;

const id = z.string().min(1);

const scopeSchema = z.object({ viewerId: id, placeKey: id });

/** A row of the personal feed; what the backend adds beyond these members is kept. */
export const feedRowSchema = z.looseObject({
  category_id: z.number(),
  city_id: z.number().nullable(),
  city_name: z.string().nullable(),
  condition: z.string(),
  cover_photo_height: z.number().nullable(),
  cover_photo_width: z.number().nullable(),
  created_at: z.string(),
  distance_m: z.number().nullable(),
  favorite_count: z.number(),
  id,
  is_favorited: z.boolean(),
  item_type_id: z.number().nullable(),
  meetup_place_address: z.string().nullable(),
  meetup_place_name: z.string().nullable(),
  original_price_mxn: z.number().nullable(),
  photo_paths: z.array(z.string()).nullable(),
  price_mxn: z.number(),
  recommendation_request_id: id,
  recommendation_source: z.string(),
  seller_avatar_url: z.string().nullable(),
  seller_display_name: z.string().nullable(),
  seller_id: id,
  seller_positive_count: z.number(),
  seller_rating_count: z.number(),
  seller_username: z.string(),
  subcategory_id: z.number().nullable(),
  title: z.string(),
  want_count: z.number(),
});

const snapshotSchema = z.object({
  version: z.literal(2),
  savedAt: z.number(),
  scope: scopeSchema,
  listings: z.array(feedRowSchema).max(HOME_SNAPSHOT_LISTING_LIMIT),
  categories: z
    .array(z.object({ id: z.number(), slug: z.string(), name_es: z.string(), name_en: z.string() }))
    .nullable(),
});

export type FeedRow = z.infer<typeof feedRowSchema>;
export type HomeSnapshot = z.infer<typeof snapshotSchema>;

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

export const homeSnapshotScopesMatch = (a: HomeSnapshotScope, b: HomeSnapshotScope) =>
  homeSnapshotScopeKey(a) === homeSnapshotScopeKey(b);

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
  const { data: snapshot } = snapshotSchema.safeParse(stored);
  if (!snapshot) return null;
  const ageMs = now - snapshot.savedAt;
  const isCurrent = ageMs >= 0 && ageMs <= HOME_SNAPSHOT_MAX_AGE_MS;
  return isCurrent && homeSnapshotScopesMatch(snapshot.scope, scope) ? snapshot : null;
}
