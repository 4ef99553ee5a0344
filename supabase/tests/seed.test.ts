import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, before, test } from 'node:test';

import icons from '../../src/ui/controls/icon-glyphs.json';
import knownPlaces from '../functions/google-places/known-places.json';
import { openMarket, type Market } from './market';

let market: Market;
before(async () => {
  market = await openMarket();
  await market.db.exec('delete from cities; delete from categories; delete from review_tags');
  const seed = readFileSync(join(__dirname, '../seed.sql'), 'utf8');
  await market.db.exec(seed);
  // A deployment pushes it again after each change.
  await market.db.exec(seed);
});
after(() => market.close());

const texts = async (query: string, values?: unknown[]) =>
  (await market.sql(query, values)).map((row) => Object.values(row)[0] as string);

test('the categories that the app knows by name', async () => {
  assert.equal(
    (await texts('select slug from categories order by sort_order')).join(' '),
    'celulares computo electronica videojuegos electrodomesticos hogar muebles herramientas ropa-mujer ropa-hombre calzado accesorios belleza salud bebes juguetes fandom arte medios instrumentos deportes ciclismo vehiculos mascotas alimentos-bebidas negocios boletos servicios otros',
  );
  assert.deepEqual(await texts(`select slug from categories where kind = 'service'`), [
    'servicios',
  ]);
});

test('nothing leads to a dead end', async () => {
  const gaps = {
    'categories without a subcategory': `select slug from categories
      where id not in (select category_id from subcategories)`,
    'subcategories that ask for an item type and have none': `select slug from subcategories
      where not is_selectable and id not in (select subcategory_id from item_types)`,
    'names without English': `select slug from subcategories where name_en is null
      union all select slug from item_types where name_en is null`,
    'interests that mean no subcategory': `select keyword from interest_topics, unnest(keywords) keyword
      where keyword not in (select slug from subcategories)`,
    'roles without a review tag': `select unnest(array['buyer', 'seller', 'both'])
      except select applies_to from review_tags`,
  };
  for (const [name, query] of Object.entries(gaps)) assert.deepEqual(await texts(query), [], name);
  const named = await texts('select icon from interest_topics');
  assert.deepEqual(
    named.filter((icon) => !(icon in icons)),
    [],
  );
});

test('cities lie in all 32 states, and the default place is the capital', async () => {
  assert.equal((await texts('select distinct state_name from cities')).length, 32);
  assert.ok((await texts('select id from cities')).length > 1700);
  const [city] = await market.guest.callRows('nearest_city', { p_lat: 19.43, p_lng: -99.13 });
  assert.equal(city.name, 'Ciudad de México');
});

test('every state capital goes by the name that people type', async () => {
  const capitals =
    'Aguascalientes,Campeche,Chetumal,Chihuahua,Chilpancingo,Ciudad de México,Ciudad Victoria,Colima,Cuernavaca,Culiacán,Durango,Guadalajara,Guanajuato,Hermosillo,La Paz,Mérida,Mexicali,Monterrey,Morelia,Oaxaca,Pachuca,Puebla,Querétaro,Saltillo,San Luis Potosí,Tepic,Tlaxcala,Toluca,Tuxtla Gutiérrez,Villahermosa,Xalapa,Zacatecas';
  const states = await texts(
    `select distinct state_name from cities where population > 50000 and name = any (string_to_array($1, ','))`,
    [capitals],
  );
  assert.equal(states.length, 32);
  assert.deepEqual(
    await texts(`select name from cities where name ~ '[][(]|^Fraccionamiento'`),
    [],
  );
});

test('the most populous cities are cities, not boroughs of the capital', async () => {
  assert.deepEqual(
    await texts('select name from cities order by population desc nulls last limit 6'),
    ['Ciudad de México', 'Monterrey', 'Guadalajara', 'Puebla', 'Toluca', 'Tijuana'],
  );
});

test('towns lie in the state that they are filed under', async () => {
  const strays = await texts(
    `select name from cities
     join (values ('Morelos', 19.135, -99.5), ('Estado de México', 20.3, -100.7), ('Veracruz', 22.5, -98.7))
       as border (state_name, north, west) using (state_name)
     where lat > north or lng < west`,
  );
  assert.deepEqual(strays, []);
});

test('every large city has a safe place to meet, also without a place service', async () => {
  const safe = knownPlaces.filter((place) => place.category);
  const without = await texts(
    `select name from cities where population >= 500000 and not exists (
       select from jsonb_to_recordset($1) as place (lat float8, lng float8)
       where private.distance_m(cities.lat, cities.lng, place.lat, place.lng) < 20000)`,
    [safe],
  );
  assert.deepEqual(without, []);
  assert.equal(new Set(knownPlaces.map(({ id }) => id)).size, knownPlaces.length);
});
