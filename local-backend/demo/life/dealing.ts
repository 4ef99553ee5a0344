import type { Actor, Row } from '../actor';
import { albumOf } from '../albums';
import { placeNear } from '../catalogue';
import type { Line } from '../chats';
import { DAY } from '../timeline';
import type { World } from '../world';

type Chat = World['chats'][number];

/** "/review 5 puntual amable | Todo bien" has three words and a text. */
type Command = { world: World; chat: Chat; line: Line; words: string[]; text: string };

/** Planned beforehand, since photos must be ordered; run when its time has come. */
type Step = (command: Command) => (me: Actor, conversationId: string) => Promise<unknown>;

/** Plays the chats with their offers, hand-offs and reviews. */
export function planDealing(world: World) {
  for (const chat of world.chats) planChat(world, chat);
  for (let day = 90; day >= 0; day--) {
    world.at(day * DAY, 'The jobs', () =>
      world.db.query('select private.expire_offers(), private.settle_reviews()'),
    );
  }
}

function planChat(world: World, chat: Chat) {
  const { buyer, listing, lines } = chat;
  const name = `${chat.titleStart} | ${buyer.nickname}`;
  const sides = { buyer, seller: listing.seller };
  let conversationId = '';
  const read = (side: Line['side']) =>
    world.as(sides[side]).call('mark_conversation_read', { p_conversation_id: conversationId });

  world.at(lines[0]!.hoursAgo, name, async () => {
    const me = world.as(buyer);
    const id = world.idOf(listing);
    await me.call('record_listing_view', { p_listing_id: id });
    conversationId = await me.findId('select public.get_or_create_conversation($1) as id', [id]);
  });
  for (const [index, line] of lines.entries()) {
    const said = line.text.startsWith('/') ? line.text : `/say | ${line.text}`;
    const [head = '', text = ''] = said.slice(1).split(' | ');
    const [command = '', ...words] = head.split(' ');
    const run = STEPS[command]?.({ world, chat, line, words, text });
    if (!run) throw new Error(`${name}: there is no step called ${command}`);
    world.at(line.hoursAgo, `${name}: ${line.text}`, async () => {
      if (index > 0 && lines[index - 1]!.side !== line.side) await read(line.side);
      await run(world.as(sides[line.side]), conversationId);
    });
  }
  const last = lines.at(-1)!;
  if (chat.isUnread) return;
  world.at(last.hoursAgo, name, () => read(last.side === 'buyer' ? 'seller' : 'buyer'));
  // An automatic review comes a week after the last line.
  if (last.hoursAgo > 9 * DAY) {
    world.at(last.hoursAgo - 9 * DAY, name, () => Promise.all([read('buyer'), read('seller')]));
  }
}

const send = (me: Actor, conversation_id: string, message: Row) =>
  me.insert('messages', { conversation_id, sender_id: me.id, ...message });

const newest = (table: string, me: Actor, conversationId: string) =>
  me.findId(`select id from public.${table} where conversation_id = $1 order by created_at desc`, [
    conversationId,
  ]);

const saleOf = (me: Actor, conversationId: string) =>
  me.findId('select id from public.listing_sales where conversation_id = $1', [conversationId]);

const onOffer = (procedure: string, values?: Row) => async (me: Actor, id: string) =>
  me.call(procedure, { p_offer_id: await newest('listing_offers', me, id), ...values });

const onHandoff = (procedure: string) => async (me: Actor, id: string) =>
  me.call(procedure, { p_handoff_id: await newest('listing_handoffs', me, id) });

const onReview =
  (procedure: string, myColumn: string, p_body: string) => async (me: Actor, id: string) => {
    const p_review_id = await me.findId(
      `select id from public.listing_reviews where sale_id = $1 and ${myColumn} = $2`,
      [await saleOf(me, id), me.id],
    );
    return me.call(procedure, { p_review_id, p_body });
  };

const STEPS: Record<string, Step> = {
  say:
    ({ text }) =>
    (me, id) =>
      send(me, id, { kind: 'text', body: text }),

  photo: ({ world, chat, line }) => {
    const upload = world.studio.order(albumOf(chat.listing, `${line.hoursAgo}`).at(-1)!);
    return (me, id) => {
      const { storage_path, width, height } = upload(`${id}/${me.id}`, 'chat-images');
      return send(me, id, {
        kind: 'image',
        body: 'Imagen',
        image_storage_path: storage_path,
        image_width: width,
        image_height: height,
        image_size_bytes: 80_000,
      });
    };
  },

  place: ({ world, chat: { listing }, text }) => {
    const city = world.catalogue.city(listing.seller.city);
    const { name, address, lat, lng } = placeNear(city, text || listing.seller.places[0]!);
    return (me, id) =>
      send(me, id, {
        kind: 'location',
        body: name,
        location_lat: lat,
        location_lng: lng,
        location_label: name,
        location_address: address,
      });
  },

  share: ({ world, text }) => {
    const listing = world.listing(text);
    return (me, id) =>
      send(me, id, {
        kind: 'listing',
        body: listing.title,
        shared_listing_id: world.idOf(listing),
      });
  },

  offer:
    ({ world, chat, words }) =>
    (me) =>
      me.call('make_offer', { p_listing_id: world.idOf(chat.listing), p_amount_mxn: words[0] }),
  counter: ({ words }) => onOffer('counter_offer', { p_amount_mxn: words[0] }),
  accept: () => onOffer('respond_to_offer', { p_accept: true }),
  reject: () => onOffer('respond_to_offer', { p_accept: false }),
  withdraw: () => onOffer('withdraw_offer'),

  deliver: () => onHandoff('mark_handoff_delivered'),
  confirm: () => onHandoff('confirm_handoff_received'),
  cancel: () => onHandoff('cancel_handoff'),

  /** The stars, then tags and a "photo" for each photo. */
  review: ({ world, chat, words: [stars, ...rest], text }) => {
    const atHome = { ...chat.listing, seller: chat.buyer };
    const uploads = rest
      .filter((word) => word === 'photo')
      .map((_, index) => world.studio.order(albumOf(atHome, `${index} ${text}`)[0]!));
    const tags = rest.filter((word) => word !== 'photo').map(world.catalogue.reviewTag);
    return async (me, id) => {
      const saleId = await saleOf(me, id);
      return me.call('create_or_update_review', {
        p_sale_id: saleId,
        p_rating: stars,
        p_body: text,
        p_photos: uploads.map((upload, sort_order) => ({
          ...upload(`review/${me.id}/${saleId}`),
          sort_order,
        })),
        p_tag_ids: tags.map((tag) => tag.id),
      });
    };
  },
  reply: ({ text }) => onReview('reply_to_review', 'reviewee_id', text),
  followup: ({ text }) => onReview('add_review_followup', 'reviewer_id', text),

  /** The newest message, the hand-off or the sale, then the reason. */
  report:
    ({ words: [target_type, reason], text }) =>
    async (me, id) => {
      const table = target_type === 'message' ? 'messages' : 'listing_handoffs';
      const target_id = await (target_type === 'sale' ? saleOf(me, id) : newest(table, me, id));
      const report = { reporter_id: me.id, target_type, target_id, reason, details: text || null };
      return me.insert('reports', report);
    },

  block:
    ({ world, chat: { buyer, listing }, line }) =>
    (me) => {
      const blocked_id = world.idOf(line.side === 'buyer' ? listing.seller : buyer);
      return me.insert('blocked_users', { blocker_id: me.id, blocked_id });
    },
};
