import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, type Market, type Person } from './market';
import { publish, save } from './selling';

let market: Market;
before(async () => {
  market = await openMarket();
});
after(() => market.close());

const follow = (fan: Person, seller: Person) =>
  fan.insert('user_follows', { follower_id: fan.id, following_id: seller.id });

const saveSearch = (fan: Person, query: string, more = {}) =>
  fan.insert('saved_searches', { user_id: fan.id, notify: true, label: query, query, ...more });

/** Many people at once, who do nothing but listen. */
const crowd = async (name: string, size: number): Promise<string[]> =>
  (
    await market.sql(
      `insert into auth.users (email, raw_user_meta_data)
       select $1 || n || '@example.com', jsonb_build_object('full_name', $1 || n)
       from generate_series(1, $2::int) as n
       returning id`,
      [name, size],
    )
  ).map(({ id }) => id);

test('a saved search tells of whole words, in the filters that it was saved with', async () => {
  const [shop, fan] = [await market.person('Bazar'), await market.person('Fan')];
  // A single word is not looked for in this Spanish name, which different things share.
  await market.sql(
    `insert into subcategories (id, category_id, slug, name_es, name_en, sort_order)
     values (2, 1, 'x', 'Camas y mesas', 'Beds & tables', 2)`,
  );
  const cases: [query: string, title: string, isTold: boolean, filters?: object][] = [
    ['cama', 'Cámara réflex', false],
    ['cama', 'Camas gemelas', true],
    ['moto', 'Refri, el motor es nuevo', false],
    ['moto', 'Motocicleta 150', true],
    ['mesa', 'Tornamesa', false],
    ['teles', 'Smart TV de 32"', true],
    ['tele', 'Soporte para TVs', true],
    ['a/c', 'Acordeón', false],
    ['mini-split', 'Minisplits', true],
    ['luz', 'Luces de Navidad', true],
    ['una cama barata', 'Cama matrimonial', true],
    ['', 'Cualquier cosa', true],
    ['camas y mesas', 'Buró', true],
    ['hogar', 'Buró', true],
    ['bed', 'Buró', true],
    ['wh1000xm4', 'Sony WH-1000XM4 negros', true],
    ['205/55/16', 'Llanta 205/55 R16', true],
    ['vendo viniles', 'Vinilos de rock', true],
    ['refri', 'Refrigerador', true],
    ['pantalla', 'Smart TV de 43"', true],
    ['tele', 'Cambio de pantallas', false],
    ['play station', 'PlayStation 5', true],
    ['ps5', 'Play Station 5', true],
    ['play station, 5', 'PS5 Slim', true],
    ['automóvil', 'Carro seminuevo', true],
    ['automóvil', 'Sofá', false],
    ['BÍCI', 'Bici azul', true, { min_price: 100, lat: 17, lng: -96.7, radius_km: 30 }],
    ['bici', 'Bici azul', false, { min_price: 9000 }],
    ['bici', 'Bici azul', false, { lat: 19, lng: -99, radius_km: 5 }],
    ['bici', 'Bici azul', false, { notify: false }],
  ];
  for (const [query, title, isTold, filters] of cases) {
    await market.sql('delete from private.usage_log');
    await saveSearch(fan, query, filters);
    const input = { title, description: 'Cabe en un coche', subcategory_id: 2 };
    await publish(shop, { input });
    const news = await market.sql('delete from notifications returning type, params');
    const [told] = news;
    assert.equal(news.length, isTold ? 1 : 0, `${query}: ${title}`);
    if (told) assert.deepEqual([told.params.searchLabel, told.params.count], [query, 1]);
    await fan.rows('delete from saved_searches');
  }
});

test('a saved search is for the thing that its first word names', async () => {
  const [shop, fan] = [await market.person('Taller'), await market.person('Piloto')];
  await market.sql(
    `with category as (
       insert into categories (id, slug, name_es, name_en, sort_order)
       values (3, 'v', 'Autos, motos y refacciones', 'Cars, motorcycles & parts', 3),
         (4, 'b', 'Boletos y experiencias', 'Tickets & experiences', 4)
     )
     insert into subcategories (id, category_id, slug, name_es, sort_order)
     values (3, 3, 'autos', 'Autos', 1), (4, 3, 'audio', 'Audio y accesorios', 2), (5, 4, 'd', 'Deportes', 1)`,
  );
  const cases: [query: string, title: string, isTold: boolean, subcategory_id: number][] = [
    ['moto honda', 'Honda Civic', false, 3],
    ['coche honda', 'Honda Civic', true, 3],
    ['refacciones para moto', 'Honda Civic', false, 3],
    ['autos, motos y refacciones', 'Bocinas de 6 por 9', true, 4],
    ['accesorios para auto', 'Bocinas de 6 por 9', true, 4],
    ['accesorios', 'Bocinas de 6 por 9', false, 4],
    ['boletos clásico', 'Dos lugares para el clásico', true, 5],
    ['boletos', 'Dos lugares para el clásico', true, 5],
  ];
  for (const [query, title, isTold, subcategory_id] of cases) {
    await saveSearch(fan, query);
    const category_id = subcategory_id < 5 ? 3 : 4;
    await publish(shop, { input: { title, category_id, subcategory_id } });
    const news = await market.sql('delete from notifications returning type');
    assert.equal(news.length, isTold ? 1 : 0, `${query}: ${title}`);
    await fan.rows('delete from saved_searches');
  }
});

test('one publication tells a person once', async () => {
  const [shop, fan] = [await market.person('Tienda'), await market.person('Fer')];
  await follow(fan, shop);
  await saveSearch(fan, 'bici');
  await saveSearch(fan, 'azul');
  const told = async () => {
    await publish(shop, { input: { title: 'Bici azul' } });
    const news = await market.sql(
      'delete from notifications where user_id = $1 returning type, params',
      [fan.id],
    );
    return news.map(({ type, params }) => [type, params.searchLabel ?? params.listingTitle]);
  };
  assert.deepEqual(await told(), [['listing_published', 'Bici azul']]);
  await fan.insert('push_preferences', { user_id: fan.id, follows: false });
  assert.deepEqual(await told(), [['saved_search_match', 'bici']]);
  await fan.rows('delete from saved_searches');
  assert.deepEqual(await told(), [['listing_published', 'Bici azul']]);
});

test('an unread notice follows the price, and a drop is told to whoever heard of none that day', async () => {
  const [shop, early, late] = [
    await market.person('Outlet'),
    await market.person('Eva'),
    await market.person('Leo'),
  ];
  const id = await publish(shop);
  const price = (price_mxn: number) => save(shop, id, { input: { price_mxn } });
  const keep = (fan: Person) =>
    fan.insert('listing_favorites', { user_id: fan.id, listing_id: id });
  const notices = async (fan: Person) =>
    (await market.news(fan)).map(({ params, read_at }) =>
      [params.amount, params.oldAmount, ...(read_at ? ['read'] : [])].join(' '),
    );

  await keep(early);
  await price(400);
  const [{ created_at }] = await market.news(early);
  await keep(late);
  await price(300);
  assert.deepEqual([await notices(early), await notices(late)], [['300 500'], ['300 400']]);
  await price(350);
  assert.deepEqual([await notices(early), await notices(late)], [['350 500'], ['350 400']]);
  assert.deepEqual((await market.news(early))[0].created_at, created_at);

  await price(450);
  assert.deepEqual([await notices(early), await notices(late)], [['450 500'], ['350 400 read']]);
  await early.rows('update notifications set read_at = now()');
  await price(200);
  assert.deepEqual(await notices(early), ['450 500 read']);
  await market.sql(`update notifications set created_at = now() - interval '25 hours'`);
  await price(100);
  assert.deepEqual(await notices(early), ['450 500 read', '100 200']);
  await market.sql(`update notifications set created_at = created_at - interval '25 hours'`);
  await price(150);
  await price(50);
  assert.deepEqual(await notices(early), ['450 500 read', '150 200 read', '50 150']);
});

test('a popular seller tells fifty people at once, and the job the others, each once', async () => {
  const shop = await market.person('Popular');
  const fans = await crowd('Fan', 120);
  await market.sql('insert into user_follows select unnest($1::uuid[]), $2', [
    fans.slice(0, 110),
    shop.id,
  ]);
  await market.sql(
    `insert into saved_searches (user_id, label, notify, query)
     select unnest($1::uuid[]), 'x', true, 'licuadora'`,
    [fans.slice(60)],
  );
  const told = async (type: string) => {
    const [{ people, notices }] = await market.sql(
      `select count(distinct user_id)::int as people, count(*)::int as notices
       from notifications where user_id = any ($1) and (type = 'price_drop') = ($2 = 'price_drop')`,
      [fans, type],
    );
    assert.equal(people, notices);
    return people;
  };
  const tell = () => market.sql('select private.tell_listing_news()');

  const id = await publish(shop);
  for (const people of [50, 100, 120, 120]) {
    assert.equal(await told('publication'), people);
    await tell();
  }

  await market.sql('insert into listing_favorites select unnest($1::uuid[]), $2', [fans, id]);
  await save(shop, id, { input: { price_mxn: 400 } });
  await tell();
  assert.equal(await told('price_drop'), 100);
  await shop.rows(`update listings set status = 'deleted' where id = $1`, [id]);
  await tell();
  assert.equal(await told('price_drop'), 100);
  assert.deepEqual(await market.sql('select * from private.listing_news'), []);
});
