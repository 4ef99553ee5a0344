import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, refuses, type Market } from './market';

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

test('closed columns stay closed', async () => {
  const columns = async (right: string, isOpen: boolean, tables: string[]) => {
    const rows = await market.sql(
      `select attrelid::regclass::text as name, string_agg(attname, ' ' order by attnum) as list
       from pg_attribute
       where attrelid = any ($3::text[]::regclass[]) and attnum > 0
         and has_column_privilege('authenticated', attrelid, attnum, $1) = $2
       group by 1`,
      [right, isOpen, tables],
    );
    return Object.fromEntries(rows.map(({ name, list }) => [name, list]));
  };
  const partly = (letter: string) =>
    Object.keys(TABLES).filter((table) => TABLES[table]![1].includes(letter));
  assert.deepEqual(await columns('select', false, partly('s')), {
    conversations: 'seller_first_reply_seconds',
    interest_topics: 'keywords',
    listings: 'lat lng sort_at search_text was_published was_sold deleted_at',
    profiles: 'locale username_changed_at',
  });
  assert.deepEqual(
    await columns(
      'insert',
      false,
      partly('i').filter((table) => table !== 'listings'),
    ),
    {
      blocked_users: 'created_at',
      listing_favorites: 'created_at',
      messages: 'offer_id offer_event review_id handoff_id handoff_event created_at',
      reports: 'id status source severity created_at reviewed_at',
      saved_searches: 'id created_at',
      user_follows: 'created_at',
    },
  );
  assert.deepEqual(await columns('insert', true, ['listings']), {
    listings: 'id seller_id status',
  });
  assert.deepEqual(await columns('update', true, partly('u')), {
    listings: 'status',
    notifications: 'read_at',
    profiles:
      'username display_name bio avatar_url background_theme background_image_path city_id locale',
    saved_searches: 'label notify',
  });
});

test('of the private schema, people reach only what row rules and checks call', async () => {
  const open = await market.sql(
    `select proname as name from pg_proc, unnest(array['anon', 'authenticated']) as role
     where pronamespace = 'private'::regnamespace and has_function_privilege(role, oid, 'execute')
     union
     select relname from pg_class, unnest(array['anon', 'authenticated', 'service_role']) as role
     where relnamespace = 'private'::regnamespace and relkind in ('r', 'v')
       and has_table_privilege(role, oid, 'select, insert, update, delete, truncate')
     order by 1`,
  );
  assert.deepEqual(
    open.map(({ name }) => name),
    ['is_blocked', 'is_party', 'is_photo_path', 'is_suspended'],
  );
});

test("functions that run with the owner's rights look nothing up by the caller's path", async () => {
  const loose = await market.sql(
    `select proname from pg_proc
     where pronamespace in ('public'::regnamespace, 'private'::regnamespace) and prosecdef
       and ('search_path=""' = any (proconfig)) is not true`,
  );
  assert.deepEqual(loose, []);
});

test('every table that people write has its guards; see private.guard_writes', async () => {
  const written = Object.keys(TABLES).filter((table) => /[iud]/i.test(TABLES[table]![1]));
  for (const guard of ['begin_write', 'begin_row']) {
    const guarded = await market.sql(
      'select tgrelid::regclass::text as name from pg_trigger where tgname = $1',
      [guard],
    );
    assert.deepEqual(guarded.map(({ name }) => name).sort(), written, guard);
  }
});

test('one request adds a hundred rows at most, and deletes a thousand', async () => {
  const ana = await market.person('Ana');
  const register = (devices: number) =>
    ana.rows(
      `insert into push_tokens (user_id, token, platform)
       select $1, 'phone ' || n, 'android' from generate_series(1, $2) n`,
      [ana.id, devices],
    );
  await register(100);
  await refuses(register(101), 'rate_limited');

  await market.sql(
    `insert into saved_searches (user_id, label, notify)
     select $1, 'x', false from generate_series(1, 1001)`,
    [ana.id],
  );
  await refuses(ana.rows('delete from saved_searches'), 'rate_limited');
  await market.sql(
    'delete from saved_searches where id = (select min(id::text)::uuid from saved_searches)',
  );
  await ana.rows('delete from saved_searches');
  assert.deepEqual(await ana.rows('select id from saved_searches'), []);
});
