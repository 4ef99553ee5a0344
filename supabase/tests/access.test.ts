import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, type Market } from './market';

let market: Market;
before(async () => {
  market = await openMarket();
});
after(() => market.close());

// Select, insert, update, delete; small letters where only some columns are open.
const TABLES: Record<string, [guest: string, signedIn: string]> = {
  blocked_users: ['', 'SiD'],
  brands: ['S', 'S'],
  categories: ['S', 'S'],
  cities: ['S', 'S'],
  conversations: ['', 's'],
  guidance_dismissals: ['', 'SIU'],
  interest_topics: ['s', 's'],
  item_types: ['S', 'S'],
  listing_favorites: ['', 'SiD'],
  listing_handoffs: ['', 'S'],
  listing_meetup_places: ['S', 'S'],
  listing_offers: ['', 'S'],
  listing_photos: ['S', 'S'],
  listing_review_photos: ['S', 'S'],
  listing_review_tags: ['S', 'S'],
  listing_reviews: ['S', 'S'],
  listing_sales: ['', 'S'],
  listing_view_history: ['', 'SD'],
  listings: ['s', 'siu'],
  messages: ['', 'Si'],
  notifications: ['', 'Su'],
  privacy_preferences: ['', 'SIU'],
  profile_interests: ['S', 'S'],
  profile_response_stats: ['S', 'S'],
  profile_review_stats: ['S', 'S'],
  profiles: ['s', 'su'],
  push_preferences: ['', 'SIU'],
  push_tokens: ['', 'SIUD'],
  reports: ['', 'i'],
  review_tags: ['S', 'S'],
  saved_searches: ['', 'SiuD'],
  subcategories: ['S', 'S'],
  user_follows: ['', 'SiD'],
  user_presence: ['', 'S'],
};

test('every table is open exactly as far as it should be', async () => {
  const rightsOf = (role: string) =>
    `concat(${['select', 'insert', 'update', 'delete']
      .map((right) => {
        const letter = right.charAt(0);
        const some =
          right === 'delete' ? 'false' : `has_any_column_privilege('${role}', oid, '${right}')`;
        return `case when has_table_privilege('${role}', oid, '${right}') then '${letter.toUpperCase()}'
                   when ${some} then '${letter}' end`;
      })
      .join(', ')})`;
  const tables = await market.sql(
    `select relname, ${rightsOf('anon')} as guest, ${rightsOf('authenticated')} as signed_in,
            ${rightsOf('service_role')} as server, relrowsecurity
     from pg_class where relnamespace = 'public'::regnamespace and relkind in ('r', 'v')`,
  );
  assert.deepEqual(
    Object.fromEntries(tables.map((t) => [t.relname, [t.guest, t.signed_in]])),
    TABLES,
  );
  assert.deepEqual(
    tables.filter((t) => !t.relrowsecurity || t.server),
    [],
  );
});

test('guests and the server may call only their own procedures', async () => {
  const open = async (role: string) =>
    (
      await market.sql(
        `select proname from pg_proc
         where pronamespace = 'public'::regnamespace and has_function_privilege($1, oid, 'execute')
         order by proname`,
        [role],
      )
    ).map((f) => f.proname);
  assert.deepEqual(await open('anon'), [
    'city_center',
    'get_profile_review_facets',
    'get_profile_reviews',
    'get_public_profile_activity',
    'get_public_profile_summary',
    'get_sale_review_detail',
    'nearest_city',
    'recommend_home_listings',
    'recommend_similar_listings',
    'record_recommendation_events',
    'search_listings',
    'suggest_search_keywords',
  ]);
  assert.ok((await open('service_role')).every((name) => name.startsWith('svc_')));
  assert.ok((await open('authenticated')).every((name) => !name.startsWith('svc_')));
});

test('every foreign key has an index, or each deletion reads whole tables', async () => {
  const bare = await market.sql(`
    select conrelid::regclass::text as table, attname as column
    from pg_constraint
    join pg_attribute on attrelid = conrelid and attnum = conkey[1]
    where contype = 'f'
      and connamespace in ('public'::regnamespace, 'private'::regnamespace)
      and not exists (
        select from pg_index
        where indrelid = conrelid
          and indkey[0] = conkey[1]
          and (indpred is null or pg_get_expr(indpred, indrelid) = format('(%I IS NOT NULL)', attname))
      )`);
  assert.deepEqual(bare, []);
});
