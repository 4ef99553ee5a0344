import { feedRow } from '../testing/rows';
import {
  createHomeSnapshotScope,
  HOME_SNAPSHOT_MAX_AGE_MS,
  parseHomeSnapshot,
} from './stored-home-snapshot';

const NOW = 1_800_000_000_000;
const scope = { viewerId: 'anon', placeKey: 'city:7' };
const category = { id: 1, slug: 'hogar', name_es: 'Hogar y jardín', name_en: 'Home and garden' };

const read = (changes: object) => {
  const record = { version: 2, savedAt: NOW, scope, listings: [feedRow()], categories: null };
  return parseHomeSnapshot(JSON.stringify({ ...record, ...changes }), scope, NOW);
};

test.each([
  [null, 'all'],
  [{ lat: 19.4326, lng: -99.1332, cityId: 7 }, 'city:7'],
  [{ lat: 19.4326, lng: -99.1332, cityId: null }, 'geo:19.43:-99.13'],
  [{ lat: 19.399, lng: -99.125, cityId: null }, 'geo:19.4:-99.12'],
])('the place %j is %s', (location, placeKey) => {
  expect(createHomeSnapshotScope(null, location)).toEqual({ viewerId: 'anon', placeKey });
});

test.each<[string, object]>([
  ['is too old', { savedAt: NOW - HOME_SNAPSHOT_MAX_AGE_MS - 1 }],
  ['is from the future', { savedAt: NOW + 1 }],
  ['has another version', { version: 1 }],
  ['belongs to somebody else', { scope: { ...scope, viewerId: 'ana' } }],
  ['belongs to another place', { scope: { ...scope, placeKey: 'city:8' } }],
  ['has too many rows', { listings: Array(21).fill(feedRow()) }],
  ['lacks a member that may be null', { listings: [feedRow({ city_name: undefined })] }],
  ['has a member of another type', { listings: [{ ...feedRow(), is_favorited: 'yes' }] }],
  ['has a broken category', { categories: [{ ...category, slug: null }] }],
])('a record that %s is refused', (_, changes) => {
  expect(read(changes)).toBeNull();
});

test.each([null, '', '{', 'null', '[]'])('the text %j is no record', (text) => {
  expect(parseHomeSnapshot(text, scope, NOW)).toBeNull();
});

test('a record of exactly twelve hours keeps its rows whole and the names of a category', () => {
  const listings = [{ ...feedRow(), novelty: 1 }];
  const named = { ...category, short_es: 'Hogar' };
  const savedAt = NOW - HOME_SNAPSHOT_MAX_AGE_MS;
  const snapshot = read({
    savedAt,
    listings,
    categories: [{ ...named, short_en: 7, kind: 'item' }],
  });
  expect(snapshot).toEqual({ version: 2, savedAt, scope, listings, categories: [named] });
});
