import type { Category, Place, Point, Suggestion } from './place.ts';
import { MAX_SUGGESTIONS } from './place.ts';
import list from './known-places.json' with { type: 'json' };

type KnownPlace = Point & { id: string; name: string; address: string; category?: Category };

const places = list as KnownPlace[];

const NEARBY_KM = 30;

const normalize = (text: string) =>
  text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().trim();

/** Kilometres; flat maps are good enough within a city. */
function distance(a: Point, b: Point): number {
  const width = (a.lng - b.lng) * Math.cos((a.lat * Math.PI) / 180);
  return Math.hypot(a.lat - b.lat, width) * 111.2;
}

const suggest = ({ id, name, address, category }: KnownPlace): Suggestion => ({
  placeId: id,
  name,
  address,
  category,
});

const nearestFirst = (found: KnownPlace[], point: Point) =>
  found.sort((a, b) => distance(a, point) - distance(b, point));

export async function search(query: string, bias?: Point): Promise<Suggestion[]> {
  const words = normalize(query).split(/\s+/);
  const found = places.filter((place) => {
    const text = normalize(`${place.name} ${place.address}`);
    return words.every((word) => text.includes(word));
  });
  return (bias ? nearestFirst(found, bias) : found).slice(0, MAX_SUGGESTIONS).map(suggest);
}

export async function findNearby(point: Point, isSafe: boolean): Promise<Suggestion[]> {
  const found = places.filter(
    (place) => distance(place, point) <= NEARBY_KM && (!isSafe || place.category),
  );
  return nearestFirst(found, point).slice(0, MAX_SUGGESTIONS).map(suggest);
}

export async function readDetails(placeId: string): Promise<Place | null> {
  const place = places.find(({ id }) => id === placeId);
  if (!place) return null;
  const { name, address, lat, lng } = place;
  return { provider: 'google', placeId, name, address, lat, lng };
}
