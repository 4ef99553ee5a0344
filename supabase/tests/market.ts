import type { PGlite, Transaction } from '@electric-sql/pglite';
import assert from 'node:assert/strict';

import { openDatabase } from '../../local-backend/database';
import { openOrdinaryPostgres } from './ordinary-postgres';

export type Person = { id: string; name: string } & ReturnType<typeof actingAs>;
export type Market = Awaited<ReturnType<typeof openMarket>>;
type Row = any;

type Database = Pick<PGlite, 'query' | 'exec' | 'transaction' | 'close'>;

let openEmptyDatabase: () => Promise<Database> = openDatabase;

/** From here on, this process's markets open on a server like the hosted one. */
export function preferOrdinaryPostgres() {
  openEmptyDatabase = openOrdinaryPostgres as never;
}

/** A database with a little taxonomy, in which people meet over listings. */
export async function openMarket() {
  const db = await openEmptyDatabase();
  await db.exec(`
    insert into public.cities (id, name, state_name, lat, lng) values (1, 'Oaxaca', 'Oaxaca', 17.07, -96.72);
    insert into public.categories (id, slug, name_es, name_en, sort_order) values (1, 'hogar', 'Hogar', 'Home', 1);
    insert into public.subcategories (id, category_id, slug, name_es, sort_order) values (1, 1, 'cocina', 'Cocina', 1);
    insert into public.review_tags (id, slug, name_es, name_en, applies_to, sort_order) values
      (1, 'puntual', 'Puntual', 'On time', 'both', 1),
      (2, 'bien-descrito', 'Bien descrito', 'As described', 'seller', 2),
      (3, 'pago-rapido', 'Pago rápido', 'Quick payment', 'buyer', 3);
  `);

  const sql = async (text: string, values: unknown[] = []) =>
    (await db.query<Row>(text, values)).rows;

  /** Somebody with an account, whose statements run with that person's rights. */
  async function person(name: string, { locale = 'es-MX', moderates = false } = {}) {
    const [{ id }] = await sql('insert into auth.users (email) values ($1) returning id', [
      `${name}@example.com`,
    ]);
    await sql('select private.name_profile($1, $2)', [id, name]);
    await sql('update public.profiles set locale = $2 where id = $1', [id, locale]);
    if (moderates) await sql('insert into private.moderators values ($1)', [id]);
    return { id: id as string, name, ...actingAs(db, 'authenticated', id) };
  }

  async function listing(seller: { id: string }, { price = 500, title = 'Licuadora' } = {}) {
    const [{ id }] = await sql(
      `insert into public.listings
         (seller_id, title, price_mxn, category_id, subcategory_id, condition, city_id, status)
       values ($1, $2, $3, 1, 1, 'good', 1, 'active') returning id`,
      [seller.id, title, price],
    );
    await sql(
      `insert into public.listing_photos (listing_id, storage_path, sort_order) values ($1, $2, 0)`,
      [id, `listing/${seller.id}/${id}/${crypto.randomUUID()}.jpg`],
    );
    return id as string;
  }

  /** Puts files into storage, as an upload does. */
  const store = (bucket: string, ...paths: string[]) =>
    sql('insert into storage.objects (bucket_id, name) select $1, unnest($2::text[])', [
      bucket,
      paths,
    ]);

  /** A deal as far as the buyer has it: offer accepted, item delivered, receipt confirmed. */
  async function sale(seller: Person, buyer: Person) {
    const listingId = await listing(seller);
    const conversationId = await buyer.call('make_offer', {
      p_listing_id: listingId,
      p_amount_mxn: 400,
    });
    const handoffId = await acceptOffer(seller, conversationId);
    await seller.call('mark_handoff_delivered', { p_handoff_id: handoffId });
    const saleId = await buyer.call('confirm_handoff_received', { p_handoff_id: handoffId });
    return { listingId, conversationId, handoffId, saleId };
  }

  async function pendingOffer(conversationId: string) {
    const [offer] = await sql(
      `select * from public.listing_offers where conversation_id = $1 and status = 'pending'`,
      [conversationId],
    );
    return offer;
  }

  /** Accepts the chat's open offer and answers the hand-off that this starts. */
  async function acceptOffer(by: Person, conversationId: string) {
    const offer = await pendingOffer(conversationId);
    await by.call('respond_to_offer', { p_offer_id: offer.id, p_accept: true });
    const [handoff] = await sql('select id from public.listing_handoffs where offer_id = $1', [
      offer.id,
    ]);
    return handoff.id as string;
  }

  return {
    db,
    sql,
    person,
    listing,
    store,
    sale,
    pendingOffer,
    acceptOffer,
    guest: actingAs(db, 'anon'),
    server: actingAs(db, 'service_role'),
    /** A person's notifications, oldest first. */
    news: (to: { id: string }) =>
      sql('select * from public.notifications where user_id = $1 order by created_at, id', [to.id]),
    close: () => db.close(),
  };
}

function actingAs(db: Database, role: string, id?: string) {
  const act = <T>(run: (tx: Transaction) => Promise<T>) =>
    db.transaction(async (tx) => {
      await tx.query(
        `select set_config('role', $1, true), set_config('request.jwt.claims', $2, true)`,
        [role, JSON.stringify({ role, sub: id })],
      );
      return run(tx);
    });
  const rows = (text: string, values: unknown[] = []) =>
    act(async (tx) => (await tx.query<Row>(text, values)).rows);
  const callRows = (name: string, values: Row = {}) => {
    const names = Object.keys(values);
    const list = names.map((key, index) => `${key} => $${index + 1}`).join(', ');
    return rows(`select * from public.${name}(${list})`, Object.values(values));
  };
  return {
    rows,
    callRows,
    /** The single value that a procedure answers. */
    call: async (name: string, values: Row = {}) => (await callRows(name, values))[0]?.[name],
    insert: (table: string, row: Row) => {
      const names = Object.keys(row);
      const places = names.map((_, index) => `$${index + 1}`);
      return rows(
        `insert into public.${table} (${names.join(', ')}) values (${places.join(', ')})`,
        Object.values(row),
      );
    },
  };
}

export const refuses = (attempt: Promise<unknown>, message: string | RegExp) =>
  assert.rejects(attempt, { message });
