import type { Preview } from '../../scripts/preview';

import { openDevice, publishAs, type Device } from './feed-listings';
import { createPerson, type Person } from './people';

export const HOUR = 3600;
export const DAY = 24 * HOUR;

/** The times of a deal, by table, and how a row belongs to conversation $1. */
const DEAL_TIMES = [
  ['conversations', 'id = $1', 'last_message_at buyer_last_read_at seller_last_read_at'],
  ['messages', 'conversation_id = $1', 'created_at'],
  ['listing_offers', 'conversation_id = $1', 'created_at expires_at responded_at'],
  ['listing_handoffs', 'conversation_id = $1', 'created_at delivered_at confirmed_at cancelled_at'],
  ['listing_sales', 'conversation_id = $1', 'sold_at review_window_started_at'],
  [
    'listing_reviews',
    'sale_id in (select id from listing_sales where conversation_id = $1)',
    'created_at updated_at revealed_at replied_at reply_updated_at followup_at followup_updated_at',
  ],
] as const;

/** Somebody with a name, and a device of theirs that speaks to the backend without the app. */
export type Party = Person & { name: string; device: Device };

export async function createParty(preview: Preview, name: string): Promise<Party> {
  const person = await createPerson(preview);
  const device = await openDevice(preview.backend, person);
  await device.call('PATCH', `/rest/v1/profiles?id=eq.${person.id}`, { display_name: name });
  return { ...person, name, device };
}

export const callAs = <Answer>({ device }: Party, procedure: string, values: object) =>
  device.call<Answer>('POST', `/rest/v1/rpc/${procedure}`, values);

async function newest({ device }: Party, table: string, conversationId: string) {
  const filter = `conversation_id=eq.${conversationId}&order=created_at.desc&limit=1`;
  const rows = await device.call<{ id: string }[]>('GET', `/rest/v1/${table}?select=id&${filter}`);
  return rows[0]!.id;
}

type Listing = Awaited<ReturnType<typeof publishAs>>;

type Trade = { seller?: Party; buyer?: Party; title?: string; listing?: Listing };

/** A listing at $1,000 and a buyer's conversation about it, with the steps that may follow. */
export async function arrangeTrade(preview: Preview, given: Trade = {}) {
  const { title = 'Silla de pino' } = given;
  const seller = given.seller ?? (await createParty(preview, 'Sofía Vega'));
  const buyer = given.buyer ?? (await createParty(preview, 'Bruno Cano'));
  const listing =
    given.listing ?? (await publishAs(preview.backend, seller.device, { title, priceMxn: 1000 }));
  const ofListing = { p_listing_id: listing.id };
  const conversationId = await callAs<string>(buyer, 'get_or_create_conversation', ofListing);

  const offer = (amountMxn = 800) =>
    callAs(buyer, 'make_offer', { ...ofListing, p_amount_mxn: amountMxn });
  const onOffer = async (by: Party, procedure: string, values?: object) =>
    callAs(by, procedure, {
      p_offer_id: await newest(by, 'listing_offers', conversationId),
      ...values,
    });
  const onHandoff = async (by: Party, procedure: string) =>
    callAs<string>(by, procedure, {
      p_handoff_id: await newest(by, 'listing_handoffs', conversationId),
    });

  async function agree() {
    await offer();
    await onOffer(seller, 'respond_to_offer', { p_accept: true });
  }

  /** Goes all the way, and answers the sale's id. */
  async function sell() {
    await agree();
    await onHandoff(seller, 'mark_handoff_delivered');
    return onHandoff(buyer, 'confirm_handoff_received');
  }

  /** All that happened becomes this much older, and then the backend's jobs run. */
  async function age(seconds: number, jobsRun = true) {
    for (const [table, belongs, columns] of DEAL_TIMES) {
      const older = columns.split(' ').map((name) => `${name} = ${name} - $2 * interval '1 s'`);
      await preview.sql(`update ${table} set ${older} where ${belongs}`, conversationId, seconds);
    }
    if (jobsRun) await preview.sql('select private.expire_offers(), private.settle_reviews()');
  }

  return { seller, buyer, listing, conversationId, offer, onOffer, onHandoff, agree, sell, age };
}

export const rateAs = (party: Party, saleId: string, rating: number, body?: string) =>
  callAs(party, 'create_or_update_review', { p_sale_id: saleId, p_rating: rating, p_body: body });
