import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { startBackend, type RunningBackend } from '../start';
import { createPerson, openApp } from '../test-app';
import { completeDeal, createModerator, publishListing, type Person, type Row } from '../test-deal';

const CARD =
  'id title price_mxn original_price_mxn photo_paths cover_photo_width cover_photo_height seller_id seller_username seller_display_name seller_avatar_url seller_rating_count seller_positive_count is_favorited favorite_count want_count created_at city_name meetup_place_name distance_m';
const FEED = `${CARD} category_id subcategory_id item_type_id condition city_id meetup_place_address recommendation_request_id recommendation_source`;
const PERSON = 'username display_name avatar_url';

/** What the app reads of each answer: "[names]" rows, "{names}" an object, else the kind of value. */
const ANSWERS: Record<string, string> = {
  nearest_city: '[id name]',
  city_center: '[lat lng]',
  search_listings: `[${CARD} total_count]`,
  recommend_home_listings: `[${FEED}]`,
  recommend_similar_listings: `[${FEED}]`,
  record_recommendation_events: 'nothing',
  suggest_search_keywords: '[keyword]',
  get_public_profile_summary:
    '[response_responded_count response_median_seconds phone_verified_at]',
  get_public_profile_activity:
    '[event_key event_type occurred_at listing_id listing_title photo_path rating review_body reviewer_display_name reviewer_username]',
  get_profile_reviews:
    '[review_id sale_id rating body created_at updated_at revealed_at reply_body replied_at reply_updated_at followup_body followup_at followup_updated_at from_buyer reviewee_id reviewer_id reviewer_username reviewer_display_name reviewer_avatar_url listing_id listing_title listing_photo_path photos tags source]',
  get_profile_review_facets:
    '{total positive negative with_photos with_text from_buyers from_sellers average stars tags}',
  get_sale_review_detail: '{sale_id buyer_id seller_id sold_at listing reviews}',
  claim_profile_name: 'nothing',
  get_my_username_change_status: '[available_at]',
  get_my_profile_overview: '{profile activityCounts listings reviewStats}',
  replace_profile_interests: 'nothing',
  get_follow_list: `[profile_id ${PERSON} is_followed_by_me]`,
  export_account_data: '{exported_at profile listings messages offers reviews activity}',
  heartbeat_user_presence: 'nothing',
  leave_user_presence: 'nothing',
  get_listing_seller_presence: '[user_id last_seen_at online_until]',
  save_listing: '[]',
  delete_unpublished_listing: 'nothing',
  bump_listing: 'nothing',
  record_listing_view: 'nothing',
  mark_listing_not_interested: 'nothing',
  undo_listing_not_interested: 'nothing',
  get_or_create_conversation: 'string',
  mark_conversation_read: 'nothing',
  conversation_unread_counts: '[conversation_id unread]',
  make_offer: 'string',
  respond_to_offer: 'string',
  counter_offer: 'string',
  withdraw_offer: 'string',
  mark_handoff_delivered: 'nothing',
  confirm_handoff_received: 'string',
  cancel_handoff: 'nothing',
  create_or_update_review: '{removed_paths}',
  reply_to_review: 'nothing',
  add_review_followup: 'nothing',
  is_moderator: 'boolean',
  my_moderation_status:
    '[suspended_at suspended_until suspension_reason suspension_note can_appeal appeals]',
  submit_appeal: 'nothing',
  moderation_queue:
    '[id status reason target_type target_id details reporter_id reporter_username source severity created_at reviewed_at target]',
  moderation_appeals: `[id user_id ${PERSON} status body created_at reviewed_at moderator_note subject_type subject_id subject related_reports]`,
  resolve_report: 'nothing',
  moderate_remove_listing: 'nothing',
  moderate_set_user_suspension: 'nothing',
  resolve_appeal: 'nothing',
};

let backend: RunningBackend;
let deal: Awaited<ReturnType<typeof completeDeal>>;
let guest: Pick<Person, 'app'>;
let stranger: Person;
let moderator: Person;
const called = new Set<string>();

before(async () => {
  backend = await startBackend();
  deal = await completeDeal(backend);
  guest = { app: openApp(backend) };
  stranger = await createPerson(backend);
  moderator = await createModerator(backend);
});
after(() => backend.close());

const sortNames = (shape: string) =>
  shape.replace(/[\w ]+/, (all) => all.split(' ').sort().join(' '));

function shapeOf(data: Row) {
  if (Array.isArray(data)) return `[${Object.keys(data[0] ?? {}).join(' ')}]`;
  if (data === null) return 'nothing';
  return typeof data === 'object' ? `{${Object.keys(data).join(' ')}}` : typeof data;
}

/** Calls a procedure as the right person, after a guest and, given "refusal", a stranger were turned away. */
async function call(by: typeof guest, name: string, values?: object, refusal?: string) {
  if (by !== guest) assert.equal((await guest.app.rpc(name, values)).error?.code, '42501', name);
  if (refusal) assert.equal((await stranger.app.rpc(name, values)).error?.message, refusal, name);
  const { data, error } = await by.app.rpc(name, values);
  assert.deepEqual(
    [name, error, sortNames(shapeOf(data))],
    [name, null, sortNames(ANSWERS[name]!)],
  );
  called.add(name);
  return data as Row;
}

test('a guest browses', async () => {
  const here = { p_lat: 19.43, p_lng: -99.13 };
  const run = { p_session_id: 'session', p_request_id: 'request' };
  const seller = { p_profile_id: deal.seller.id };
  const page = { p_limit: 20, p_offset: 0 };
  const [city] = await call(guest, 'nearest_city', here);
  await call(guest, 'city_center', { p_city_id: city.id });
  await call(guest, 'search_listings', {
    ...here,
    ...page,
    p_query: 'silla',
    p_radius_km: 30,
    p_min_price: 0,
    p_max_price: 1e21,
    p_sort: 'best',
  });
  await call(guest, 'recommend_home_listings', {
    ...run,
    ...here,
    p_limit: 20,
    p_exclude_ids: [deal.listingId],
    p_recent_listing_ids: ['no id', deal.listingId],
  });
  await call(guest, 'recommend_similar_listings', {
    p_listing_id: deal.listingId,
    p_request_id: 'request',
    p_limit: 12,
  });
  await call(guest, 'record_recommendation_events', {
    ...run,
    p_events: [
      { listing_id: deal.listingId, event_type: 'impression', position: 0, source: 'similar' },
    ],
  });
  await call(guest, 'suggest_search_keywords', { p_session_id: 'session', ...here });
  await call(guest, 'get_public_profile_summary', seller);
  await call(guest, 'get_public_profile_activity', { ...seller, ...page });
  await call(guest, 'get_profile_reviews', { ...seller, ...page, p_filter: 'photos' });
  await call(guest, 'get_profile_review_facets', seller);
  await call(guest, 'get_sale_review_detail', { p_sale_id: deal.saleId });
});

test('people look after their account and their listings', async () => {
  const { buyer, seller } = deal;
  const listing = { p_listing_id: deal.otherListingId };
  await call(buyer, 'claim_profile_name', { p_display_name: 'Beto' });
  await buyer.app.from('profiles').update({ username: 'beto_mx' }).eq('id', buyer.id);
  await call(buyer, 'get_my_username_change_status');
  await call(buyer, 'get_my_profile_overview');
  await call(buyer, 'replace_profile_interests', { p_topic_ids: [] });
  await call(buyer, 'get_follow_list', { p_kind: 'followers', p_limit: 20, p_offset: 0 });
  await call(buyer, 'export_account_data');
  await call(seller, 'heartbeat_user_presence', { p_client_id: seller.id });
  await call(seller, 'leave_user_presence', { p_client_id: seller.id });
  await call(buyer, 'get_listing_seller_presence', listing);
  await call(buyer, 'record_listing_view', listing);
  await call(buyer, 'mark_listing_not_interested', listing);
  await call(buyer, 'undo_listing_not_interested', listing);
  await call(seller, 'bump_listing', listing, 'not_allowed');

  const { data } = await seller.app
    .from('listings')
    .insert({ seller_id: seller.id, status: 'draft' })
    .select('id')
    .single();
  const draft = { p_listing_id: data!.id };
  const p_input = { title: null, description: '', price_mxn: null, draft_values: { title: '' } };
  await call(
    seller,
    'save_listing',
    { ...draft, p_input, p_places: [], p_photos: [], p_activate: false },
    'not_allowed',
  );
  await call(seller, 'delete_unpublished_listing', draft);
});

test('two people haggle, meet and rate each other', async () => {
  const { buyer, seller } = deal;
  const listing = { p_listing_id: await publishListing(seller) };
  const chat = await call(buyer, 'get_or_create_conversation', listing);
  const idOf = async (table: string, filter: object) =>
    (await buyer.app.from(table).select('id').match(filter).single()).data!.id as string;
  const pending = async () => ({
    p_offer_id: await idOf('listing_offers', { conversation_id: chat, status: 'pending' }),
  });
  const offer = () => call(buyer, 'make_offer', { ...listing, p_amount_mxn: 50 });
  async function accept(by: Person) {
    await call(
      by,
      'respond_to_offer',
      { ...(await pending()), p_accept: true },
      'not_offer_participant',
    );
    return {
      p_handoff_id: await idOf('listing_handoffs', { conversation_id: chat, status: 'arranging' }),
    };
  }

  assert.equal(await offer(), chat);
  await call(seller, 'conversation_unread_counts');
  await call(seller, 'mark_conversation_read', { p_conversation_id: chat }, 'not_allowed');
  await call(buyer, 'withdraw_offer', await pending(), 'not_offer_participant');
  await offer();
  await call(buyer, 'cancel_handoff', await accept(seller), 'not_allowed');
  await offer();
  await call(
    seller,
    'counter_offer',
    { ...(await pending()), p_amount_mxn: 70 },
    'not_offer_participant',
  );
  const handoff = await accept(buyer);
  await call(seller, 'mark_handoff_delivered', handoff, 'not_allowed');
  const sale = await call(buyer, 'confirm_handoff_received', handoff, 'not_allowed');

  const rating = { p_sale_id: sale, p_rating: 4, p_body: '', p_photos: [], p_tag_ids: [] };
  for (const by of [buyer, seller])
    await call(by, 'create_or_update_review', rating, 'not_allowed');
  const answer = {
    p_review_id: await idOf('listing_reviews', { sale_id: sale, reviewer_id: buyer.id }),
    p_body: 'Gracias',
  };
  await call(seller, 'reply_to_review', answer, 'not_allowed');
  await call(buyer, 'add_review_followup', answer, 'not_allowed');
});

test('a moderator acts on a report and hears the appeal', async () => {
  const { buyer, seller, otherListingId } = deal;
  const moderate = (name: string, values: object) => call(moderator, name, values, 'not_allowed');
  const report = { target_type: 'listing', target_id: otherListingId, reason: 'scam' };
  await buyer.app.from('reports').insert({ ...report, reporter_id: buyer.id });
  assert.deepEqual(
    [await call(moderator, 'is_moderator'), await call(buyer, 'is_moderator')],
    [true, false],
  );

  const [{ id }] = await moderate('moderation_queue', {
    p_status: 'open',
    p_limit: 100,
    p_source: 'user',
    p_severity: 'high',
  });
  await moderate('moderate_remove_listing', { p_listing_id: otherListingId });
  await moderate('moderate_set_user_suspension', {
    p_user_id: seller.id,
    p_suspended: true,
    p_reason: 'scam',
    p_days: 7,
  });
  await moderate('resolve_report', { p_report_id: id, p_status: 'actioned' });
  await call(
    seller,
    'submit_appeal',
    { p_subject_type: 'listing', p_subject_id: otherListingId, p_body: 'Fue un error' },
    'wrong_state',
  );
  await call(seller, 'my_moderation_status');
  const [appeal] = await moderate('moderation_appeals', { p_status: 'open', p_limit: 100 });
  await moderate('resolve_appeal', { p_appeal_id: appeal.id, p_granted: true });
});

test('no procedure that people may call was left out', async () => {
  const { rows } = await backend.db.query<{ proname: string }>(
    `select proname from pg_proc
     where pronamespace = 'public'::regnamespace and has_function_privilege('authenticated', oid, 'execute')`,
  );
  assert.deepEqual([...called].sort(), rows.map((row) => row.proname).sort());
});
