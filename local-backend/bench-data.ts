import type { PGlite } from '@electric-sql/pglite';

/** Everybody sells ten things and has a few chats; cities have as many listings as people. */
const FILL = `
  select setseed(0.5);
  create temp table place as
    select row_number() over (order by id) as position, id, lat, lng
    from public.cities, generate_series(1, greatest(1, population / 20000));
  create temp table kind as
    select row_number() over (order by s.id, t.id) as position, s.category_id, s.id as subcategory_id,
      t.id as item_type_id, coalesce(t.name_es, s.name_es) as name
    from public.subcategories s left join public.item_types t on t.subcategory_id = s.id;
  create temp table added as
    select number, md5('listing ' || number)::uuid as id, md5('person ' || number / 10)::uuid as seller_id,
      1 + floor(random() * (select count(*) from place))::int as place,
      1 + floor(random() * (select count(*) from kind))::int as kind,
      now() - random() * interval '120 days' as created_at
    from generate_series(0, $count - 1) number;

  insert into auth.users (id, email)
    select distinct seller_id, seller_id || '@example.com' from added;
  insert into public.profiles (id, username, display_name)
    select distinct seller_id, left(replace(seller_id::text, '-', ''), 24), 'Persona'
    from added;
  insert into public.listings (id, seller_id, title, description, price_mxn, category_id,
      subcategory_id, item_type_id, city_id, condition, status, created_at, lat, lng)
    select added.id, seller_id,
      concat_ws(' ', kind.name, (string_to_array('azul,rojo,negro,blanco,verde,gris,rosa,dorado,de madera,de metal,de piel,de tela,grande,chico,'
        || 'mediano,ligero,nuevo,usado,antiguo,moderno,original,completo,barato,único', ','))[1 + number % 24]),
      'En buen estado, se entrega en persona. Pregunta sin compromiso.'
        || case when number % 6 = 0 then ' Con factura.' else '' end,
      10 * (1 + floor(power(random(), 3) * 2000)), category_id, subcategory_id, item_type_id,
      place.id, 'good', 'active', added.created_at,
      place.lat + random() * 0.1 - 0.05, place.lng + random() * 0.1 - 0.05
    from added join place on place.position = added.place join kind on kind.position = added.kind;
  update public.listings l set search_text = private.listing_search_text(l)
    from added where added.id = l.id;
  insert into public.listing_photos (listing_id, storage_path, width, height, sort_order)
    select id, 'listing/' || seller_id || '/' || id || '/' || n || '.jpg', 3, 4, n
    from added, generate_series(0, 1) n;
  insert into public.listing_meetup_places (listing_id, provider, name, lat, lng, sort_order)
    select id, 'current', 'Centro', 19.4, -99.1, 0 from added;
  insert into public.conversations (id, listing_id, buyer_id, seller_id, last_message_at)
    select id, id, md5('person ' || case when number < 300 then 99 else number / 10 + 1 end)::uuid,
      seller_id, created_at + interval '1 day'
    from added where number % 5 = 0;
  insert into public.messages (conversation_id, sender_id, kind, body, created_at)
    select id, seller_id, 'text', 'Hola, sigue disponible', last_message_at - n * interval '1 hour'
    from public.conversations join added using (id, seller_id), generate_series(0, 9) n;
  -- The person who reads the pages has interests and a history, and has turned a few things down.
  insert into public.profile_interests
    select md5('person 99')::uuid, id, id from public.interest_topics where id <= 3;
  insert into public.listing_view_history (user_id, listing_id)
    select md5('person 99')::uuid, id from added where number between 500 and 540;
  insert into private.not_interested (user_id, listing_id)
    select md5('person 99')::uuid, id from added where number between 600 and 800 and number % 20 = 0;
  drop table place, kind, added;`;

/** Fills an empty market with listings and all that belongs to them. */
export async function addListings(db: PGlite, count: number) {
  // Triggers would count and notify for minutes what the pages here don't show.
  await db.exec('set session_replication_role = replica');
  await db.exec(FILL.replace('$count', String(count)));
  await db.exec('set session_replication_role = origin');
  await db.exec('vacuum analyze');
}
