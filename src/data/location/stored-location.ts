/** The place the whole app browses from. */
export type ActiveLocation = {
  lat: number;
  lng: number;
  label: string;
  cityId: number | null;
};

/** How the place was set: only one chosen by hand stays without asking the device again. */
export type LocationSource = 'default' | 'device' | 'manual';

export type StoredLocation = {
  location: ActiveLocation;
  nearbyRadiusKm: number;
  locationSource: LocationSource;
};

export const DEFAULT_NEARBY_RADIUS_KM = 10;

export const DEFAULT_LOCATION: ActiveLocation = Object.freeze({
  lat: 19.4326,
  lng: -99.1332,
  label: 'Ciudad de México',
  cityId: null,
});

function readLocation(value: unknown): ActiveLocation | null {
  const { lat, lng, label, cityId } = (value ?? {}) as Partial<ActiveLocation>;
  const isPlace =
    typeof lat === 'number' &&
    Number.isFinite(lat) &&
    typeof lng === 'number' &&
    Number.isFinite(lng) &&
    typeof label === 'string' &&
    (typeof cityId === 'number' || cityId === null);
  return isPlace ? { lat, lng, label, cityId } : null;
}

function parse(text: string | null): Partial<Record<keyof StoredLocation, unknown>> {
  try {
    return JSON.parse(text || '{}') ?? {};
  } catch {
    return {};
  }
}

/** The place to start with, from what the device has stored; parts that make no sense don't count. */
export function resolveStoredLocation(text: string | null): StoredLocation {
  const stored = parse(text);
  const location = readLocation(stored.location);
  const storedSource = (['default', 'device', 'manual'] as const).find(
    (source) => source === stored.locationSource,
  );
  const locationSource = location ? (storedSource ?? 'manual') : 'default';
  return {
    location: location && locationSource !== 'default' ? location : DEFAULT_LOCATION,
    nearbyRadiusKm: Number.isFinite(stored.nearbyRadiusKm)
      ? (stored.nearbyRadiusKm as number)
      : DEFAULT_NEARBY_RADIUS_KM,
    locationSource,
  };
}
