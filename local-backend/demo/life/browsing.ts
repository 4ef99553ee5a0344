import { randomUUID } from 'node:crypto';

import type { Actor } from '../actor';
import { Chance } from '../chance';
import type { Listing, Person } from '../people';
import { DAY, MINUTE } from '../timeline';
import type { World } from '../world';

const CATEGORIES_OF: Record<string, string[]> = {
  anime: ['fandom'],
  arte: ['arte'],
  autos: ['vehiculos', 'herramientas'],
  bebes: ['bebes', 'juguetes'],
  belleza: ['belleza'],
  bici: ['ciclismo'],
  coleccion: ['fandom'],
  deporte: ['deportes'],
  gaming: ['videojuegos'],
  hogar: ['hogar', 'muebles', 'electrodomesticos'],
  libros: ['medios'],
  mascotas: ['mascotas'],
  moda: ['ropa-mujer', 'ropa-hombre', 'calzado', 'accesorios'],
  musica: ['instrumentos', 'medios'],
  plantas: ['hogar'],
  tecnologia: ['celulares', 'computo', 'electronica'],
};

const SAVED_SEARCHES = [
  { who: 'vale', label: 'Plantas', kind: 'hogar/jardin', notify: true },
  { who: 'vale', label: 'Bici hasta $4,000', query: 'bici', max_price: 4000, notify: true },
  { who: 'vale', label: 'Muebles cerca de casa', kind: 'muebles', radius_km: 10, notify: false },
  { who: 'mateo', label: 'Consolas', kind: 'videojuegos/consolas', notify: true },
  { who: 'mateo', label: 'Vinilos', query: 'vinilo', notify: false },
  { who: 'lupita', label: 'Artesanías', kind: 'arte/artesanias', notify: true },
];

/** People look around, keep favorites, follow each other, save searches and read their news. */
export function planBrowsing(world: World) {
  // Those without interests are the newcomers whom the moderator has to deal with.
  const regulars = world.people.filter(({ interests }) => interests.length > 0);
  for (const person of regulars) {
    planVisits(world, person);
    planFollows(world, person, regulars);
    planPresence(world, person);
  }
  for (const person of world.demoUsers) planBargains(world, person);
  for (const { who, kind, ...search } of SAVED_SEARCHES) {
    const person = world.person(who);
    const { lat, lng } = world.catalogue.city(person.city);
    world.at(20 * DAY, search.label, () =>
      world.as(person).insert('saved_searches', {
        user_id: world.idOf(person),
        ...search,
        ...(kind && world.catalogue.kind(kind)),
        ...(search.radius_km && { lat, lng }),
      }),
    );
  }
}

function closeness({ catalogue }: World, person: Person, other: Person): number {
  const [here, there] = [catalogue.city(person.city), catalogue.city(other.city)];
  return Math.hypot(here.lat - there.lat, here.lng - there.lng) < 0.5 ? 1 : 0.5;
}

function planVisits(world: World, person: Person) {
  const chance = new Chance(`${person.username} browses`);
  const liked = person.interests.flatMap((topic) => CATEGORIES_OF[topic] ?? []);
  const appeal = (listing: Listing) =>
    chance.next() *
    new Chance(listing.title).between(0.6, 1) *
    closeness(world, person, listing.seller) *
    (liked.includes(listing.kind.split('/')[0]!) ? 1 : 0.7) *
    (listing.originalPriceMxn ? 1.2 : 1);
  const [visits, looks] = world.demoUsers.includes(person) ? [20, 3] : [7, 12];

  for (let visit = 0; visit < visits; visit++) {
    const hoursAgo = 0.5 + 30 * DAY * ((visit + chance.next()) / visits) ** 3;
    const seen = world.listings
      .filter((each) => each.seller !== person && !each.isDraft && world.ageOf(each) > hoursAgo)
      .map((each) => ({ each, appeal: appeal(each) / (world.ageOf(each) - hoursAgo + 48) ** 0.2 }))
      .sort((one, other) => other.appeal - one.appeal)
      .slice(0, looks);

    world.at(hoursAgo, `${person.username} browses`, async () => {
      const me = world.as(person);
      const ids = seen.map(({ each }) => world.idOf(each));
      await me.rows('select public.record_listing_view(id) from unnest($1::uuid[]) as id', [ids]);
      await keep(me, ids.slice(0, Math.floor(looks * 0.45)));
    });
  }
}

/** Favorites that are kept in time to hear of their lower price. */
function planBargains(world: World, person: Person) {
  const reduced = world.listings.filter((each) => each.originalPriceMxn && each.seller !== person);
  for (const listing of new Chance(`${person.username} waits`).some(reduced, 4)) {
    world.at(world.ageOf(listing) - MINUTE, `${person.username} keeps a favorite`, () =>
      keep(world.as(person), [world.idOf(listing)]),
    );
  }
}

const keep = (me: Actor, listingIds: string[]) =>
  me.rows(
    `insert into public.listing_favorites (user_id, listing_id)
     select $1, id from public.listings where id = any($2) and status = 'active'
     on conflict do nothing`,
    [me.id, listingIds],
  );

function planFollows(world: World, person: Person, others: Person[]) {
  const chance = new Chance(`${person.username} follows`);
  for (const other of others.filter((each) => each !== person)) {
    const fame = world.demoUsers.includes(other) ? 0.9 : 0.3;
    if (!chance.happens(fame * closeness(world, person, other) ** 1.5)) continue;
    world.at(2 + 140 * DAY * chance.next() ** 2, `${person.username} follows`, () =>
      world.as(person).insert('user_follows', {
        follower_id: world.idOf(person),
        following_id: world.idOf(other),
      }),
    );
  }
}

function planPresence(world: World, person: Person) {
  const chance = new Chance(`${person.username} is around`);
  world.at(chance.between(4, 6), `${person.username} reads the news`, () =>
    world.as(person).rows('update public.notifications set read_at = now() where read_at is null'),
  );

  const isOnline = !world.demoUsers.includes(person) && chance.happens(0.2);
  const lastLines = world.chats.flatMap(({ buyer, listing, lines }) =>
    lines.filter(({ side }) => (side === 'buyer' ? buyer : listing.seller) === person),
  );
  const lastSeen = Math.min(
    chance.between(0.1, 14),
    ...lastLines.map(({ hoursAgo }) => hoursAgo),
    ...person.listings.map(world.ageOf),
  );
  world.at(isOnline ? 0 : lastSeen, `${person.username} is around`, async () => {
    await world.as(person).call('heartbeat_user_presence', { p_client_id: randomUUID() });
    if (!isOnline) return;
    // No app goes on sending their heartbeats.
    await world.db.query(
      `update public.user_presence set online_until = now() + interval '1 day' where user_id = $1`,
      [world.idOf(person)],
    );
  });
}
