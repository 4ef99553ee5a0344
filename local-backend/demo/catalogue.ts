import type { PGlite } from '@electric-sql/pglite';

import knownPlaces from '../../supabase/functions/google-places/known-places.json';

type Kind = { category_id: number; subcategory_id: number | null; item_type_id: number | null };
type City = { id: number; lat: number; lng: number };

/** Finds the rows of the reference data by the names that the text files use. */
export async function openCatalogue(db: PGlite) {
  async function index<T>(what: string, query: string) {
    const { rows } = await db.query<T & { key: string }>(query);
    const byKey = new Map(rows.map(({ key, ...row }) => [key, row as T]));
    return (key: string): T => {
      const row = byKey.get(key);
      if (!row) throw new Error(`There is no ${what} called ${key}`);
      return row;
    };
  }
  const bySlug = (table: string) =>
    index<{ id: number }>(`row of ${table}`, `select slug as key, id from public.${table}`);

  return {
    kind: await index<Kind>(
      'kind of listing',
      `select concat_ws('/', c.slug, s.slug, t.slug) as key,
         c.id as category_id, s.id as subcategory_id, t.id as item_type_id
       from public.categories as c
       join public.subcategories as s on s.category_id = c.id
       left join public.item_types as t on t.subcategory_id = s.id
       group by rollup ((c.id, c.slug), (s.id, s.slug), (t.id, t.slug))`,
    ),
    brand: await index<{ id: number }>(
      'brand',
      `select concat_ws(' ', subcategory_id, slug) as key, id from public.brands`,
    ),
    // Of cities with one name, a borough of the capital, else the largest, comes last and stays.
    city: await index<City>(
      'city',
      'select name as key, id, lat, lng from public.cities order by population nulls last',
    ),
    topic: await bySlug('interest_topics'),
    reviewTag: await bySlug('review_tags'),
  };
}

/** Many cities have a Plaza de Armas. */
export function placeNear(city: City, name: string) {
  const distance = ({ lat, lng }: Omit<City, 'id'>) => Math.hypot(lat - city.lat, lng - city.lng);
  const [place] = knownPlaces
    .filter((each) => each.name === name && distance(each) < 1)
    .sort((one, other) => distance(one) - distance(other));
  if (!place) throw new Error(`There is no place called ${name} near this city`);
  return place;
}
