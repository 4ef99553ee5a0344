import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { MESSAGE_SELECT } from '../../src/data/conversations/records';
import { SAVED_SEARCH_SELECT } from '../../src/search/saved/selects';
import { startBackend, type RunningBackend } from '../start';
import { createPerson, openApp } from '../test-app';
import { call, completeDeal, createModerator, type Person, type Row } from '../test-deal';
import { readsAround, type Readers } from './reads';

let backend: RunningBackend;
let deal: Awaited<ReturnType<typeof completeDeal>>;
let stranger: Person;
let moderator: Person;

/** Whether a write went through; else the code or word that the app is told. */
async function outcome(write: PromiseLike<{ error: Row }>) {
  const { error } = await write;
  return error ? (error.code === 'P0001' ? error.message : error.code) : 'done';
}

before(async () => {
  backend = await startBackend();
  deal = await completeDeal(backend);
  stranger = await createPerson(backend);
  moderator = await createModerator(backend);
  const { buyer, seller, otherListingId } = deal;
  await call(seller, 'heartbeat_user_presence', { p_client_id: seller.id });
  await call(buyer, 'make_offer', { p_listing_id: otherListingId, p_amount_mxn: 80 });
  const open = await seller.app
    .from('listing_offers')
    .select('id')
    .eq('status', 'pending')
    .single();
  await call(seller, 'respond_to_offer', { p_offer_id: open.data!.id, p_accept: true });
});
after(() => backend.close());

test('a sent message comes back as the thread draws it', async () => {
  const { buyer, conversationId, otherListingId } = deal;
  const contents = [
    { kind: 'text' },
    {
      kind: 'location',
      location_lat: 19.4,
      location_lng: -99.1,
      location_label: 'Aquí',
      location_address: null,
    },
    {
      kind: 'image',
      image_storage_path: `${conversationId}/${buyer.id}/${crypto.randomUUID()}.jpg`,
      image_width: 3,
      image_height: 4,
      image_size_bytes: 5,
    },
    { kind: 'listing', shared_listing_id: otherListingId },
  ];
  for (const content of contents) {
    const sent = { conversation_id: conversationId, sender_id: buyer.id, body: 'Hola', ...content };
    const { data, error } = await buyer.app
      .from('messages')
      .insert(sent as Row)
      .select(MESSAGE_SELECT)
      .single<Row>();
    assert.equal(error, null);
    assert.deepEqual({ ...data, ...sent }, data);
    assert.equal(data.shared_listing?.id, content.shared_listing_id);
  }
});

test('every other write of the app: a stranger is refused, the owner succeeds, a repeat is told apart', async (t) => {
  const { buyer, seller, listingId, otherListingId } = deal;
  const { id: pest } = await createPerson(backend);
  const own = { user_id: buyer.id };
  const draft = { seller_id: buyer.id, status: 'draft' };
  const report = {
    reporter_id: buyer.id,
    target_type: 'listing',
    target_id: listingId,
    reason: 'scam',
    details: null,
  };
  const search = {
    ...own,
    label: 'Cerca',
    notify: true,
    query: null,
    lat: 19.4,
    lng: -99.1,
    radius_km: 30,
    max_price: 0,
  };
  const writes: [table: string, write: (rows: Row) => Row, ...outcomes: string[]][] = [
    ['listings', (rows) => rows.insert(draft).select('id').single(), 'not_allowed', 'done', 'done'],
    [
      'profiles',
      (rows) => rows.update({ locale: 'en' }).eq('id', buyer.id),
      '42501',
      'done',
      'done',
    ],
    [
      'profiles',
      (rows) => rows.update({ username: 'beto' }).eq('id', buyer.id),
      'not_allowed',
      'done',
      'done',
    ],
    [
      'listing_favorites',
      (rows) => rows.insert({ ...own, listing_id: otherListingId }),
      '42501',
      'done',
      '23505',
    ],
    [
      'user_follows',
      (rows) => rows.insert({ follower_id: buyer.id, following_id: seller.id }),
      'not_allowed',
      'done',
      '23505',
    ],
    [
      'blocked_users',
      (rows) => rows.insert({ blocker_id: buyer.id, blocked_id: pest }),
      '42501',
      'done',
      '23505',
    ],
    ['reports', (rows) => rows.insert(report), 'not_allowed', 'done', '23505'],
    [
      'saved_searches',
      (rows) => rows.insert(search).select(SAVED_SEARCH_SELECT).single(),
      'not_allowed',
      'done',
      'done',
    ],
    ['push_preferences', (rows) => rows.upsert({ ...own, offers: false }), '42501', 'done', 'done'],
    [
      'privacy_preferences',
      (rows) => rows.upsert({ ...own, follow_lists_public: false }),
      '42501',
      'done',
      'done',
    ],
    [
      'guidance_dismissals',
      (rows) => rows.upsert({ ...own, dismissed: ['sell.faster'] }),
      '42501',
      'done',
      'done',
    ],
    [
      'push_tokens',
      (rows) =>
        rows.upsert(
          { ...own, token: 'phone', platform: 'android' },
          { onConflict: 'user_id,token' },
        ),
      'not_allowed',
      'done',
      'done',
    ],
  ];
  for (const [table, write, ...expected] of writes) {
    await t.test(table, async () => {
      const outcomes = [];
      for (const app of [openApp(backend), stranger.app, buyer.app, buyer.app]) {
        outcomes.push(await outcome(write(app.from(table))));
      }
      assert.deepEqual(outcomes, ['42501', ...expected]);
    });
  }
});

const LISTS =
  /^(listing_(photos|meetup_places|favorites|handoffs|reviews|review_\w+)|profile_interests|messages)$/;

/** The embeds of an answer that hold something; a list is marked with brackets. */
function filledEmbeds(value: Row): string[] {
  if (Array.isArray(value)) return value.flatMap(filledEmbeds);
  return Object.entries(value ?? {}).flatMap(([name, inner]) =>
    inner && typeof inner === 'object' && Object.keys(inner).length > 0
      ? [Array.isArray(inner) ? `${name}[]` : name, ...filledEmbeds(inner)]
      : [],
  );
}

test('every read of the app is whole for its readers and empty for all others', async (t) => {
  const apps = [deal.buyer.app, deal.seller.app, stranger.app, moderator.app, openApp(backend)];
  const expected: Record<Readers, string[]> = {
    // buyer, seller, stranger, moderator, guest
    everybody: ['rows', 'rows', 'rows', 'rows', 'rows'],
    'signed in': ['rows', 'rows', 'rows', 'rows', '42501'],
    parties: ['rows', 'rows', 'none', 'none', '42501'],
    buyer: ['rows', 'none', 'none', 'none', '42501'],
  };
  for (const { name, readers, table, columns, narrow } of readsAround(deal)) {
    await t.test(name, async () => {
      const answers = await Promise.all(apps.map((app) => narrow(app.from(table).select(columns))));
      const seen = answers.map(
        ({ data, error }) => error?.code ?? ([data ?? []].flat().length > 0 ? 'rows' : 'none'),
      );
      assert.deepEqual(seen, expected[readers]);

      const filled = filledEmbeds(answers[0]!.data);
      for (const [, alias, embedded = ''] of columns.matchAll(/(?:(\w+):)?(\w+)(?:!\w+)*\(/g)) {
        const embed = alias ?? (LISTS.test(embedded) ? `${embedded}[]` : embedded);
        assert.ok(filled.includes(embed), embed);
      }
    });
  }
});

test("changes and deletions reach nobody else's rows", async (t) => {
  const { buyer, seller, otherListingId } = deal;
  const own = { user_id: buyer.id };
  const EXACT = { count: 'exact' };
  const changes: [table: string, change: (rows: Row) => Row][] = [
    [
      'notifications',
      (rows) =>
        rows.update({ read_at: new Date().toISOString() }, EXACT).match(own).is('read_at', null),
    ],
    ['saved_searches', (rows) => rows.update({ notify: false }, EXACT).match(own)],
    ['saved_searches', (rows) => rows.delete(EXACT).match(own)],
    ['listing_favorites', (rows) => rows.delete(EXACT).match(own)],
    ['listing_view_history', (rows) => rows.delete(EXACT).match(own)],
    ['user_follows', (rows) => rows.delete(EXACT).eq('follower_id', buyer.id)],
    ['blocked_users', (rows) => rows.delete(EXACT).eq('blocker_id', buyer.id)],
    ['push_tokens', (rows) => rows.delete(EXACT).eq('token', 'phone')],
  ];
  for (const [table, change] of changes) {
    await t.test(table, async () => {
      for (const { app } of [seller, moderator])
        assert.equal((await change(app.from(table))).count, 0);
      assert.ok((await change(buyer.app.from(table))).count > 0);
    });
  }

  const outcomes = [];
  for (const { app } of [buyer, moderator, seller]) {
    outcomes.push(
      await outcome(app.from('listings').update({ status: 'deleted' }).eq('id', otherListingId)),
    );
  }
  assert.deepEqual(outcomes, ['42501', '42501', 'done']);
});
