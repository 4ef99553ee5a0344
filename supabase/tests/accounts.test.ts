import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openMarket, refuses, type Market, type Person } from './market';
import { publish } from './selling';

let market: Market;
let ana: Person;
let beto: Person;

before(async () => {
  market = await openMarket();
  ana = await market.person('Ana');
  beto = await market.person('Beto');
});
after(() => market.close());

const profile = async (id: string) =>
  (await market.sql('select * from profiles where id = $1', [id]))[0];
const signUp = async (row: object) => {
  const names = Object.keys(row);
  const [{ id }] = await market.sql(
    `insert into auth.users (${names}) values (${names.map((_, i) => `$${i + 1}`)}) returning id`,
    Object.values(row),
  );
  return id as string;
};
const follow = (by: Person, whom: Person) =>
  by.insert('user_follows', { follower_id: by.id, following_id: whom.id });
const block = (by: Person, whom: Person) =>
  by.insert('blocked_users', { blocker_id: by.id, blocked_id: whom.id });

test('every sign-up gets a profile with a free username, and a name from a provider', async () => {
  const cases: [string, object, RegExp, string | null][] = [
    ['email', { full_name: 'Otra' }, /^u_[0-9a-f]{10}$/, null],
    ['google', { full_name: ' José  Ñandú ' }, /^jose_nandu$/, 'José  Ñandú'],
    ['apple', { name: 'José Ñandú' }, /^jose_nandu\d+$/, 'José Ñandú'],
    ['google', { full_name: ' ', name: 'Luz' }, /^luz$/, 'Luz'],
    ['google', { name: 'Al' }, /^al\d+$/, 'Al'],
    ['google', { name: '李' }, /^u_/, '李'],
    ['google', { name: '\u200b' }, /^u_/, null],
    ['google', {}, /^u_/, null],
    ['google', { name: 'x'.repeat(99) }, /^x{20}$/, 'x'.repeat(60)],
  ];
  for (const [provider, data, username, name] of cases) {
    const id = await signUp({ email: `${crypto.randomUUID()}@example.com` });
    await market.sql(
      `insert into auth.identities (user_id, provider, provider_id, identity_data)
       values ($1, $2, gen_random_uuid(), $3)`,
      [id, provider, data],
    );
    const made = await profile(id);
    assert.match(made.username, username);
    assert.equal(made.display_name, name);
  }
});

test('an account that nobody confirmed goes some time after its last code', async () => {
  const ago = (minutes: number) => new Date(Date.now() - minutes * 60_000);
  const [old, recent] = [ago(61), ago(59)];
  const users = {
    abandoned: { confirmation_sent_at: old },
    abandonedTwice: { confirmation_sent_at: ago(999), recovery_sent_at: old },
    waiting: { confirmation_sent_at: recent },
    askedAgain: { confirmation_sent_at: old, recovery_sent_at: recent },
    number: { phone: '525511110000', confirmation_sent_at: ago(16) },
    waitingNumber: { phone: '525511110001', confirmation_sent_at: ago(14) },
    confirmed: { confirmation_sent_at: old, email_confirmed_at: old },
    confirmedByPhone: { confirmation_sent_at: old, phone_confirmed_at: old },
    invited: { email: 'invited@example.com' },
  };
  const ids = new Map<string, string>();
  for (const [name, user] of Object.entries(users)) ids.set(await signUp(user), name);
  await market.sql('select private.drop_unproven_accounts()');
  const left = await market.sql('select id from auth.users where id = any($1)', [[...ids.keys()]]);
  assert.deepEqual(left.map(({ id }) => ids.get(id)).sort(), [
    'askedAgain',
    'confirmed',
    'confirmedByPhone',
    'invited',
    'waiting',
    'waitingNumber',
  ]);
});

test('five new passwords an hour, as each sends a mail', async () => {
  const id = await signUp({ email: 'clave@example.com' });
  const choose = (hash: string | number) =>
    market.sql('update auth.users set encrypted_password = $2 where id = $1', [id, hash]);
  for (let i = 0; i < 5; i++) await choose(i);
  await choose(4);
  await refuses(choose(5), 'rate_limited');
  await market.sql('update auth.users set recovery_sent_at = now() where id = $1', [id]);
  await choose(5);
});

test('nobody stays in the account log after their account', async () => {
  const confirmed = { email_confirmed_at: new Date(), confirmation_sent_at: new Date(0) };
  const [stays, goes, abandoned] = [
    await signUp(confirmed),
    await signUp(confirmed),
    await signUp({ confirmation_sent_at: new Date(0) }),
  ];
  const entries = [stays, goes, abandoned].flatMap((id) => [
    { action: 'login', actor_id: id, actor_username: 'ana@example.com' },
    { action: 'user_deleted', actor_id: 'admin', traits: { user_id: id } },
  ]);
  for (const entry of entries) {
    await market.sql(
      'insert into auth.audit_log_entries (id, payload) values (gen_random_uuid(), $1)',
      [entry],
    );
  }
  await market.sql('delete from auth.users where id = $1', [goes]);
  await market.sql('select private.drop_unproven_accounts()');
  const left = await market.sql('select payload from auth.audit_log_entries');
  assert.deepEqual(
    left.map(({ payload }) => payload),
    entries.slice(0, 2),
  );
});

test('a verified phone shows until it is taken away', async () => {
  const id = await signUp({ phone: '525512345678', phone_confirmed_at: new Date(0) });
  assert.deepEqual((await profile(id)).phone_verified_at, new Date(0));
  await market.sql('update auth.users set phone = null where id = $1', [id]);
  assert.equal((await profile(id)).phone_verified_at, null);
});

test('the first name gives the username; later changes have to wait', async () => {
  const person = await market.person('Zoe');
  const { id } = person;
  await market.sql(`update profiles set username = 'u_0123456789' where id = $1`, [id]);
  const claim = (p_display_name: string) => person.call('claim_profile_name', { p_display_name });
  await refuses(claim('  '), 'invalid_input');
  await refuses(claim('\u200b'), 'invalid_input');
  await claim(' Ana ');
  const { username } = await profile(id);
  assert.match(username, /^ana\d+$/);
  await claim('Otra');
  assert.deepEqual(
    [(await profile(id)).username, (await profile(id)).display_name],
    [username, 'Otra'],
  );
  assert.deepEqual(await person.callRows('get_my_username_change_status'), []);

  const rename = (name: string) =>
    person.rows('update profiles set username = $2 where id = $1', [id, name]);
  await refuses(rename('ana'), /profiles_username_key/);
  await refuses(rename('Con Espacio'), /profiles_username_check/);
  await rename('nueva');
  await rename('nueva');
  await refuses(rename('otra_vez'), 'username_change_cooldown');
  const [{ available_at }] = await person.callRows('get_my_username_change_status');
  assert.ok(available_at > Date.now() + 29 * 86_400_000);
  await market.sql(
    `update profiles set username_changed_at = now() - interval '30 days' where id = $1`,
    [id],
  );
  await rename('otra_vez');
});

test('a profile shows no invisible name or bio, no turned name and no flood of empty lines', async () => {
  const write = async (display_name: string, bio: string) => {
    await ana.rows('update profiles set display_name = $2, bio = $3 where id = $1', [
      ana.id,
      display_name,
      bio,
    ]);
    const stored = await profile(ana.id);
    return [stored.display_name, stored.bio];
  };
  assert.deepEqual(await write('\u200b', '\n'.repeat(158)), [null, null]);
  const bio = `Vendo libros.${'\n \n'.repeat(60)}Y discos.\nEn Oaxaca.`;
  assert.deepEqual(await write('Ana\u202e Paz', bio), [
    'Ana Paz',
    'Vendo libros.\n\nY discos.\nEn Oaxaca.',
  ]);
});

test('people change their own profile only, and only what is theirs to change', async () => {
  await refuses(
    beto.rows(`update profiles set bio = 'x' where id = $1`, [ana.id]),
    /row-level security/,
  );
  await refuses(
    beto.rows(`update profiles set username = 'x_x' where id = $1`, [ana.id]),
    'not_allowed',
  );
  await refuses(beto.rows('update profiles set follower_count = 9'), /permission denied/);
  await refuses(market.guest.rows('select locale from profiles'), /permission denied/);
  const setAvatar = (path: string) =>
    ana.rows('update profiles set avatar_url = $2 where id = $1', [ana.id, path]);
  const file = `${crypto.randomUUID()}.jpg`;
  await setAvatar(`avatar/${ana.id}/${file}`);
  for (const path of [`avatar/${beto.id}/${file}`, `avatar/${ana.id}/../${beto.id}/${file}`]) {
    await refuses(setAvatar(path), /profiles_check/);
  }
});

test('follows are counted, listed, and end with a block', async () => {
  const [fan, star] = [await market.person('Fan'), await market.person('Star')];
  const counts = async () => {
    const [a, b] = [await profile(fan.id), await profile(star.id)];
    return [a.following_count, b.follower_count];
  };
  const list = (by: Person, more: object) => by.callRows('get_follow_list', more);

  await follow(fan, star);
  await refuses(follow(fan, star), /user_follows_pkey/);
  await refuses(
    ana.insert('user_follows', { follower_id: fan.id, following_id: star.id }),
    'not_allowed',
  );
  assert.deepEqual(await counts(), [1, 1]);
  const [row] = await list(star, { p_kind: 'followers' });
  assert.deepEqual([row.profile_id, row.is_followed_by_me], [fan.id, false]);
  const ofFan = { p_kind: 'following', p_user_id: fan.id };
  assert.deepEqual(
    (await list(ana, ofFan)).map((r) => r.profile_id),
    [star.id],
  );
  await fan.insert('privacy_preferences', { user_id: fan.id, follow_lists_public: false });
  await refuses(list(ana, ofFan), 'follow_lists_private');
  assert.equal((await list(fan, ofFan)).length, 1);

  await fan.rows('delete from user_follows');
  await follow(fan, star);
  assert.deepEqual(
    (await market.news(star)).map((n) => n.type),
    ['new_follower'],
  );
  await block(star, fan);
  assert.deepEqual(await counts(), [0, 0]);
  await refuses(follow(fan, star), 'blocked');
  await refuses(follow(star, fan), 'blocked');
  assert.deepEqual(await fan.rows('select * from blocked_users'), []);
});

test('a phone belongs to who signed in last', async () => {
  const register = (by: Person, token: string) =>
    by.insert('push_tokens', { user_id: by.id, token, platform: 'android' });
  await register(ana, 'phone');
  await register(beto, 'phone');
  for (let i = 0; i < 11; i++) await register(beto, `other ${i}`);
  assert.deepEqual(await ana.rows('select token from push_tokens'), []);
  const kept = await beto.rows('select token from push_tokens order by created_at');
  assert.deepEqual([kept.length, kept[0].token], [10, 'other 1']);
});

test('somebody is online while one of their apps is, and hidden across a block', async () => {
  const listing = { p_listing_id: await publish(ana) };
  const [phone, tablet] = [crypto.randomUUID(), crypto.randomUUID()];
  const beat = (p_client_id: string) => ana.call('heartbeat_user_presence', { p_client_id });
  const leave = (p_client_id: string) => ana.call('leave_user_presence', { p_client_id });
  const isOnline = async () => {
    const [row] = await beto.callRows('get_listing_seller_presence', listing);
    return row.online_until > row.last_seen_at;
  };
  await beat(phone);
  await beat(tablet);
  await leave(phone);
  assert.equal(await isOnline(), true);
  await leave(tablet);
  assert.equal(await isOnline(), false);
  await block(ana, beto);
  assert.deepEqual(await beto.callRows('get_listing_seller_presence', listing), []);
  assert.deepEqual(await beto.rows('select * from user_presence'), []);
  await ana.rows('delete from blocked_users');
});

test('views and favorites are counted once, and stay private', async () => {
  const id = await publish(ana);
  const view = (by: Person) => by.call('record_listing_view', { p_listing_id: id });
  for (const person of [beto, beto, ana]) await view(person);
  const like = () => beto.insert('listing_favorites', { user_id: beto.id, listing_id: id });
  await like();
  await refuses(like(), /listing_favorites_pkey/);
  const figures = async () =>
    (
      await market.guest.rows('select view_count, favorite_count from listings where id = $1', [id])
    )[0];
  assert.deepEqual(await figures(), { view_count: 1, favorite_count: 1 });
  assert.deepEqual(await ana.rows('select * from listing_favorites'), []);

  const overview = await beto.call('get_my_profile_overview');
  assert.deepEqual(overview.activityCounts, { favorites: 1, history: 1, purchases: 0, sales: 0 });
  assert.deepEqual(
    (await ana.call('get_my_profile_overview')).listings.map((l: { id: string }) => l.id)[0],
    id,
  );
  await beto.rows('delete from listing_favorites');
  assert.equal((await figures()).favorite_count, 0);
});

test('limits of saved searches and exports', async () => {
  const save = () =>
    beto.insert('saved_searches', { user_id: beto.id, label: 'Sillas', notify: false });
  for (let i = 0; i < 20; i++) await save();
  await refuses(save(), 'saved_search_limit');
  await refuses(
    ana.insert('saved_searches', { user_id: beto.id, label: 'x', notify: true }),
    'not_allowed',
  );
  assert.deepEqual(await ana.rows('select * from saved_searches'), []);

  for (let i = 0; i < 3; i++) {
    const data = await beto.call('export_account_data');
    assert.equal(data.activity.saved_searches.length, 20);
  }
  await refuses(beto.call('export_account_data'), 'rate_limited');
});

test('a public profile tells what was listed, sold and said', async () => {
  const [shop, customer] = [await market.person('Tienda'), await market.person('Cliente')];
  const { saleId } = await market.sale(shop, customer);
  const rate = (by: Person) =>
    by.call('create_or_update_review', {
      p_sale_id: saleId,
      p_rating: 5,
      p_body: 'Bien',
      p_tag_ids: [1],
    });
  await rate(customer);
  await rate(shop);
  const { reviews } = await shop.call('export_account_data');
  assert.deepEqual(
    reviews.map((review: { tags: string[] }) => review.tags),
    [['puntual'], ['puntual']],
  );
  const activity = await market.guest.callRows('get_public_profile_activity', {
    p_profile_id: shop.id,
  });
  assert.deepEqual(
    activity.map((event) => [event.event_type, event.listing_title, event.reviewer_display_name]),
    [
      ['review', 'Licuadora', 'Cliente'],
      ['sold', 'Licuadora', null],
      ['listed', 'Licuadora', null],
    ],
  );
  const [summary] = await market.guest.callRows('get_public_profile_summary', {
    p_profile_id: shop.id,
  });
  assert.equal(summary.response_responded_count, 1);
});

test('places are found from a position', async () => {
  const [city] = await market.guest.callRows('nearest_city', { p_lat: 0, p_lng: 0 });
  assert.equal(city.name, 'Oaxaca');
  assert.equal((await market.guest.callRows('city_center', { p_city_id: 1 }))[0].lat, 17.07);
  assert.deepEqual(await market.guest.callRows('city_center', { p_city_id: 9 }), []);
});
