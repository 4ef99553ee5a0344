import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';

import { openMarket, type Market, type Person } from './market';
import { PLACE, publish } from './selling';

let market: Market;
let seller: Person;
let buyer: Person;
const ids: Record<string, string> = {};

before(async () => {
  market = await openMarket();
  await market.db.exec(`
    insert into cities (id, name, state_name, lat, lng) values (2, 'Puebla', 'Puebla', 19.04, -98.2);
    insert into categories (id, slug, name_es, name_en, sort_order) values (2, 'ciclismo', 'Ciclismo', 'Cycling', 2);
    insert into subcategories (id, category_id, slug, name_es, sort_order) values (2, 2, 'bicicletas', 'Bicicletas', 1);
    insert into interest_topics (id, slug, name_es, name_en, icon, sort_order, keywords)
      values (1, 'bici', 'Bici', 'Cycling', 'bicycle', 1, '{bicicletas}');
  `);
  seller = await market.person('Ana');
  buyer = await market.person('Beto');
  const cycling = { category_id: 2, subcategory_id: 2 };
  const puebla = { lat: 19.04, lng: -98.2 };
  const rows: [string, object, object][] = [
    ['blender', { title: 'Licuadora 100% nueva', price_mxn: 300 }, {}],
    ['free', { title: 'Cazuela', price_mxn: 0 }, {}],
    ['bike', { title: 'Bici', description: 'con cazuela', price_mxn: 900, ...cycling }, {}],
    ['far', { title: 'Bici de ruta', price_mxn: 5000, city_id: 2, ...cycling }, puebla],
  ];
  for (const [name, input, place] of rows) {
    ids[name] = await publish(seller, { input, places: [{ ...PLACE, ...place }] });
  }
});
after(() => market.close());

const nameOf = (id: string) => Object.keys(ids).find((name) => ids[name] === id) ?? id;
const search = async (filters: object, by: { callRows: Person['callRows'] } = market.guest) => {
  const rows = await by.callRows('search_listings', filters);
  return rows.map((row) => nameOf(row.id)).join(' ');
};
const home = (by: { callRows: Person['callRows'] }, more = {}) =>
  by.callRows('recommend_home_listings', { p_session_id: 's', p_request_id: 'r', ...more });
const HERE = { p_lat: 17.07, p_lng: -96.72 };

test('filters and orders', async () => {
  const cases: [object, string][] = [
    [{}, 'far bike free blender'],
    [{ p_sort: 'nonsense', p_limit: 2, p_offset: 1 }, 'bike free'],
    [{ p_query: '  CAZUELA ' }, 'bike free'],
    [{ p_query: 'cazuela', p_sort: 'best' }, 'free bike'],
    [{ p_query: 'bici ruta' }, 'far'],
    [{ p_query: '100%' }, 'blender'],
    [{ p_query: '%' }, ''],
    [{ p_query: 'l_cuadora' }, ''],
    [{ p_category_id: 2 }, 'far bike'],
    [{ p_subcategory_id: 1 }, 'free blender'],
    [{ p_city_id: 2 }, 'far'],
    [{ p_state_name: 'Oaxaca' }, 'bike free blender'],
    [{ ...HERE, p_radius_km: 10 }, 'bike free blender'],
    [{ p_radius_km: 10 }, 'far bike free blender'],
    [{ p_lat: 19, p_lng: -98, p_sort: 'distance', p_limit: 1 }, 'far'],
    [{ ...HERE, p_sort: 'best' }, 'bike free blender far'],
    [{ p_max_price: 0 }, 'free'],
    [{ p_min_price: 900, p_max_price: 1e12 }, 'far bike'],
    [{ p_min_price: 299.5, p_max_price: 899.5 }, 'blender'],
    [{ p_min_price: 1e30 }, ''],
    [{ p_city_id: 2, p_state_name: 'Oaxaca' }, ''],
    [{ p_min_price: 2, p_max_price: 1 }, ''],
    [{ p_sort: 'price_asc' }, 'free blender bike far'],
    [{ p_sort: 'price_desc' }, 'far bike blender free'],
    [{ p_following_only: true }, ''],
    [{ p_image_search_id: 'nonsense' }, ''],
  ];
  for (const [filters, expected] of cases) {
    assert.equal(await search(filters), expected, JSON.stringify(filters));
  }
});

test('words match as people type them', async () => {
  const shop = await market.person('Wendy');
  const titles = {
    rug: 'Tapete persa',
    balls: 'Balón de "fútbol", nuevo',
    lamp: 'Luz cálida (16 W)',
    phone: 'iPhone 13, 128 GB.',
    shoes: 'Tenis rojos',
    camera: 'Cámara réflex',
    bed: 'Cama individual 🛏️',
    pan: 'Sartén 3/4, mantenimiento incluido',
    glasses: 'Lentes de sol Levi´s',
    book: 'Cien años de soledad',
    strip: 'Tira LED (5m)',
    console: 'PlayStation 5',
    older: 'Play Station 4',
    air: '🔥Mini-split🔥 para cuartos',
    tyre: 'Llanta 205/55R16',
    set: 'Juego de cocina, 4 piezas',
    screen: 'Pantalla 4K/Smart TV',
    vitamins: 'Vitamina A',
    sunglasses: 'Gafas Ray-Ban',
    towel: 'Toalla de la playa',
    drill: 'Taladro DeWalt',
    fridge: 'Refrigerador blanco',
    nails: 'Lámpara de uñas, usada una vez',
    headphones: 'Sony WH-1000XM4 plata',
    cooler: 'Enfriador de 12,000 BTU',
    bathtub: 'Tina con patas',
    records: 'Vinilos de rock',
    mitt: 'Segunda manopla, la derecha',
    wax: 'Cera de coche',
    boots: 'Botas de moto',
    handset: 'Moto G54',
    jeans: 'Jeans tallas 30,32 y 34',
    pads: 'Joy-Con azul',
  };
  for (const [name, title] of Object.entries(titles)) {
    await market.sql('delete from private.usage_log');
    ids[name] = await publish(shop, { input: { title } });
  }
  const cases: [string, string][] = [
    ['tapetes', 'rug'],
    ['BALONES', 'balls'],
    ['luces', 'lamp'],
    ['tenis', 'shoes'],
    ['¿Sartén?', 'pan'],
    ['"iPhone 13," - 128.', 'phone'],
    ['futbol balones nuevos', 'balls'],
    ['cama', 'bed camera'],
    ['rojo tenis', 'shoes'],
    ['🍳 sartén🔥', 'pan'],
    ['🛏️', 'bed'],
    ['lentes para el sol', 'glasses'],
    ["levi's", 'glasses'],
    ['levis', 'glasses'],
    ['para', 'air'],
    ['led', 'strip'],
    ['tira 5 m', 'strip'],
    ['play station', 'older console'],
    ['play-station', 'older console'],
    ['mini split', 'air'],
    ['mini-split', 'air'],
    ['llanta 205/55r16', 'tyre'],
    ['4k', 'screen'],
    ['smart', 'screen'],
    ['vitamina a', 'vitamins'],
    ['128gb', 'phone'],
    ['llanta 205 55 r16', 'tyre'],
    ['205/55/16', 'tyre'],
    ['205 55 16', 'tyre'],
    ['luz', 'lamp'],
    ['rayban', 'sunglasses'],
    ['iphone13', 'phone'],
    ['lap', ''],
    ['taladro de walt', 'drill'],
    ['refris', 'fridge'],
    ['1/2', ''],
    ['rayban®', 'sunglasses'],
    ['cama de uña', ''],
    ['una cama usada', 'bed camera'],
    ['usada', 'nails'],
    ['used smart tv for sale', 'screen'],
    ['uñas', 'nails'],
    ['wh1000xm4', 'headphones'],
    ['12000btu', 'cooler'],
    ['12,000 btu', 'cooler'],
    ['tele', 'screen'],
    ['tinaco', ''],
    ['viniles', 'records'],
    ['vendo refri', 'fridge'],
    ['refri de segunda mano', 'fridge'],
    ['segunda manopla', 'mitt'],
    ['s/a', ''],
    ['televisores', 'screen'],
    ['automóvil', 'wax'],
    ['motos', 'handset boots'],
    ['motocicletas', 'boots'],
    ['ps5', 'console'],
    ['ps 5', 'console'],
    ['ps4', 'older'],
    ['mini splits', 'air'],
    ['jeans 32', 'jeans'],
    ['joycon', 'pads'],
  ];
  for (const [p_query, expected] of cases) {
    assert.equal(await search({ p_query, p_sort: 'best' }), expected, p_query);
    const found = await market.sql(
      `select count(*)::int from listings
       where seller_id = $1 and private.has_words(search_text, private.search_patterns($2))`,
      [shop.id, p_query],
    );
    assert.deepEqual(found, [{ count: expected.split(' ').filter(Boolean).length }]);
  }
  await shop.rows(`update listings set status = 'deleted' where seller_id = $1`, [shop.id]);
});

test('every name of a thing finds what the others find, in either number, and so do alerts', async () => {
  const lost = await market.sql(`
    with called as (
      select names, name || ending as name
      from unnest(private.common_names()) as names,
        string_to_table(names, ' ') as name,
        unnest('{"", s, es}'::text[]) as ending
    )
    select typed.name as typed, written.name as written, is_alert
    from called as typed join called as written using (names), unnest('{f, t}'::bool[]) as is_alert
    where not private.has_words(
      private.findable_words(written.name), private.search_patterns(typed.name, is_alert)) is true`);
  assert.deepEqual(lost, []);
});

test('whoever types a kind sees it before what goes with it, but far things last', async () => {
  const shop = await market.person('Kiko');
  const input = { title: 'Rodada 20', category_id: 2, subcategory_id: 2 };
  ids.bmx = await publish(shop, { input });
  ids.basket = await publish(shop, { input: { title: 'Canasta para bicicleta' } });
  const bikes = { p_query: 'bicis usadas', p_sort: 'best' };
  assert.equal(await search(bikes), 'far bike bmx basket');
  assert.equal(await search({ ...HERE, ...bikes }), 'bike bmx basket far');
  assert.equal(await search({ p_query: 'canasta bici', p_sort: 'best' }), 'basket');
  await shop.rows(`update listings set status = 'deleted' where seller_id = $1`, [shop.id]);
});

test('a card has everything that the app draws, for guests too', async () => {
  const [card] = await market.guest.callRows('search_listings', { ...HERE, p_limit: 1 });
  const { id, photo_paths, created_at, distance_m, ...rest } = card;
  assert.deepEqual(rest, {
    title: 'Bici de ruta',
    price_mxn: 5000,
    original_price_mxn: null,
    cover_photo_width: 800,
    cover_photo_height: 600,
    seller_id: seller.id,
    seller_username: 'ana',
    seller_display_name: 'Ana',
    seller_avatar_url: null,
    seller_rating_count: 0,
    seller_positive_count: 0,
    is_favorited: false,
    favorite_count: 0,
    want_count: 0,
    city_name: 'Puebla',
    meetup_place_name: 'Zócalo',
    total_count: 4,
  });
  assert.equal(photo_paths.length, 1);
  assert.ok(distance_m > 265_000 && distance_m < 275_000);
});

test('a photo search keeps to its category and puts matching words first', async () => {
  const search_id = await market.server.call('svc_create_image_search', {
    p_user_id: buyer.id,
    p_words: ['licuadora', 'roja'],
    p_category_id: 1,
    p_subcategory_id: null,
    p_item_type_id: null,
  });
  assert.equal(await search({ p_image_search_id: search_id, p_sort: 'best' }), 'blender free');
  assert.equal(await search({ p_image_search_id: search_id, p_max_price: 0 }), 'free');
  assert.equal(await search({ p_image_search_id: search_id, p_category_id: 2 }), '');
});

test('unwanted, blocked and suspended sellers stay out of searches and feeds', async () => {
  const [reader, shop] = [await market.person('Rita'), await market.person('Tito')];
  const id = await publish(shop);
  const finds = async (by: typeof market.guest) => [
    (await search({}, by)).includes(id),
    (await home(by)).some((row) => row.id === id),
  ];
  await reader.insert('user_follows', { follower_id: reader.id, following_id: shop.id });
  assert.equal(await search({ p_following_only: true }, reader), id);
  assert.deepEqual(await finds(reader), [true, true]);
  assert.deepEqual(await finds(shop), [true, false]);

  await reader.call('mark_listing_not_interested', { p_listing_id: id });
  assert.deepEqual(await finds(reader), [false, false]);
  for (const [filters, total] of [
    [{}, 4],
    [{ p_query: 'licuadora' }, 1],
  ] as const) {
    assert.equal((await reader.callRows('search_listings', filters))[0].total_count, total);
  }
  await reader.call('undo_listing_not_interested', { p_listing_id: id });
  await reader.insert('blocked_users', { blocker_id: reader.id, blocked_id: shop.id });
  assert.deepEqual(await finds(reader), [false, false]);
  assert.deepEqual(await finds(market.guest), [true, true]);

  await market.sql(
    `insert into private.suspensions (user_id, suspended_until) values ($1, now() + interval '1 hour')`,
    [shop.id],
  );
  assert.deepEqual(await finds(market.guest), [false, false]);
  await market.sql(`update private.suspensions set suspended_until = now() - interval '1 s'`);
  assert.deepEqual(await finds(market.guest), [true, true]);
  await market.sql(`update listings set status = 'removed' where id = $1`, [id]);
});

test('the home feed follows place, interests and what was opened', async () => {
  const order = async (by: typeof market.guest, more = {}) =>
    (await home(by, more)).map((row) => `${nameOf(row.id)}:${row.recommendation_source}`).join(' ');
  assert.equal(await order(market.guest), 'far:recent bike:recent free:recent blender:recent');
  assert.equal(
    await order(market.guest, HERE),
    'bike:nearby free:nearby blender:nearby far:recent',
  );
  assert.equal(
    await order(market.guest, { ...HERE, p_recent_listing_ids: ['x', ids.free] }),
    'free:interests blender:interests bike:nearby far:recent',
  );
  await buyer.call('replace_profile_interests', { p_topic_ids: [1] });
  assert.match(await order(buyer, HERE), /^bike:interests free:nearby/);

  await market.guest.call('record_recommendation_events', {
    p_session_id: 's',
    p_request_id: 's',
    p_events: JSON.stringify([{ listing_id: ids.free, event_type: 'detail_view' }]),
  });
  const event = { listing_id: ids.free, event_type: 'detail_view', source: 'guest_history' };
  await buyer.call('record_recommendation_events', {
    p_session_id: 's',
    p_request_id: 's',
    p_events: JSON.stringify([event, event, 7, { ...event, listing_id: 'x' }, { event_type: 'y' }]),
  });
  assert.match(await order(buyer, HERE), /^bike:interests free:interests/);
  const [{ count }] = await market.sql('select count(*)::int from private.recommendation_events');
  assert.equal(count, 1);
  const words = await buyer.callRows('suggest_search_keywords', { p_session_id: 's' });
  assert.deepEqual(
    words.map((row) => row.keyword),
    ['bicicletas', 'cocina'],
  );
});

test('a long request id comes back in every row cut short', async () => {
  const long = { p_request_id: 'r'.repeat(1000) };
  const similar = { p_listing_id: ids.bike, ...long };
  for (const [row] of [
    await home(market.guest, long),
    await market.guest.callRows('recommend_similar_listings', similar),
  ]) {
    assert.equal(row.recommendation_request_id, 'r'.repeat(64));
  }
});

describe('in a full market', () => {
  let all: number;

  before(async () => {
    const shops = [seller, await market.person('Uno'), await market.person('Dos')];
    await market.sql(
      `insert into listings (seller_id, title, price_mxn, category_id, subcategory_id, condition, city_id, status, created_at, lat, lng)
       select ($1::uuid[])[1 + n % 7 % 3], 'Silla', n % 40, 1 + n % 2, 1 + n % 2, 'good', 1 + n % 3 % 2, 'active',
         now() - n / 3 * interval '7 hours', 17.07 + n % 50 * 0.02, -96.72
       from generate_series(1, 500) as n`,
      [shops.map(({ id }) => id)],
    );
    all = (await market.sql(`select id from listings where status = 'active'`)).length;
  });

  /** Pages as the app does, which names only the 200 newest rows; "meanwhile" follows each page. */
  async function readAll(
    size: number,
    page: (exclude: object) => Promise<{ id: string }[]>,
    meanwhile?: (id: string, pages: number) => Promise<unknown>,
  ) {
    const pages: string[][] = [];
    for (;;) {
      const newest = pages.toReversed().flat().slice(0, 200);
      const rows = await page(newest.length ? { p_exclude_ids: newest } : {});
      pages.push(rows.map((row) => row.id));
      if (rows.length < size) return [pages.flat().length, new Set(pages.flat()).size];
      await meanwhile?.(rows[0]!.id, pages.length);
    }
  }

  test('feeds page to their end without a gap or a repeat', async () => {
    assert.deepEqual(await readAll(20, (more) => home(buyer, { ...HERE, ...more })), [all, all]);
    const like = { p_listing_id: ids.bike, p_request_id: 'r', ...HERE };
    const similar = (more: object) =>
      market.guest.callRows('recommend_similar_listings', { ...like, ...more });
    assert.deepEqual(await readAll(12, similar), [all - 1, all - 1]);
  });

  test('opening and hiding listings on the way down does not reorder the feed', async () => {
    const reader = await market.person('Lola');
    const look = async (p_listing_id: string, pages: number) => {
      if (pages === 11) await reader.call('record_listing_view', { p_listing_id });
      if (pages === 13) await reader.call('mark_listing_not_interested', { p_listing_id });
    };
    const page = (more: object) => home(reader, { ...HERE, ...more });
    assert.deepEqual(await readAll(20, page, look), [all, all]);

    const opened: string[] = [];
    const open = async (id: string, pages: number) => pages === 11 && opened.push(id);
    const asGuest = (more: object) => home(market.guest, { p_recent_listing_ids: opened, ...more });
    assert.deepEqual(await readAll(20, asGuest, open), [all, all]);
  });

  test('one opened listing makes its kind frequent, not all there is', async () => {
    const page = await home(market.guest, { p_recent_listing_ids: [ids.bike], p_limit: 60 });
    const bikes = page.filter((row) => row.subcategory_id === 2).length;
    assert.ok(bikes > 40 && bikes < 55, `${bikes} of 60`);
  });

  test('the pages of a search add up to its whole order', async () => {
    const distance = 'private.distance_m(17.07, -96.72, lat, lng)';
    const orders = {
      distance,
      best: `(${distance} >= 10000)::int + (${distance} >= 30000)::int + (${distance} >= 100000)::int`,
      price_desc: 'price_mxn desc',
    };
    for (const [p_sort, order] of Object.entries(orders)) {
      const read: string[] = [];
      for (let p_offset = 0; p_offset < all; p_offset += 20) {
        const page = await market.guest.callRows('search_listings', { ...HERE, p_sort, p_offset });
        assert.equal(page[0].total_count, all);
        read.push(...page.map((row) => row.id));
      }
      const whole = await market.sql(
        `select id from listings where status = 'active' order by ${order}, sort_at desc, id desc`,
      );
      assert.deepEqual(
        read,
        whole.map((row) => row.id),
        p_sort,
      );
    }
  });

  test('the best matches have the words in the title, whole ones first, then are near, then new', async () => {
    await market.sql(
      `update listings set search_text = case
         when price_mxn < 3 then E' sillas roble \\n '
         when price_mxn < 6 then E' sillar roble \\n '
         else E' silla \\n roble '
       end
       where title = 'Silla' and price_mxn < 12`,
    );
    const whole = await market.sql(
      `select id from listings where title = 'Silla' and price_mxn < 12
       order by price_mxn >= 3, price_mxn >= 6, width_bucket(private.distance_m(17.07, -96.72, lat, lng), '{1e4,3e4,1e5}'),
         sort_at desc, id desc`,
    );
    const read: { id: string }[] = [];
    for (let p_offset = 0; p_offset < whole.length; p_offset += 20) {
      const words = { ...HERE, p_query: 'roble silla', p_sort: 'best', p_offset };
      const page = await market.guest.callRows('search_listings', words);
      assert.equal(page[0].total_count, whole.length);
      read.push(...page.map(({ id }) => ({ id })));
    }
    assert.deepEqual(read, whole);
  });
});

test('searches and feeds outlive a new column of the listings', async () => {
  await market.sql('alter table listings add column colour text');
  assert.match(await search({ p_query: 'licuadora' }), /blender/);
  assert.ok((await home(market.guest)).length > 0);
  const similar = { p_listing_id: ids.bike, p_request_id: 'r' };
  assert.ok((await market.guest.callRows('recommend_similar_listings', similar)).length > 0);
  await publish(seller);
});
