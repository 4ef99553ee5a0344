import { hasServiceKey, json, notSupported, type Handler } from './http';

/** The times of a deal, by table, and how a row belongs to conversation $1. */
const DEAL_TIMES = [
  ['conversations', 'id = $1', 'last_message_at buyer_last_read_at seller_last_read_at'],
  ['messages', 'conversation_id = $1', 'created_at'],
  ['listing_offers', 'conversation_id = $1', 'created_at expires_at responded_at'],
  ['listing_handoffs', 'conversation_id = $1', 'created_at delivered_at confirmed_at cancelled_at'],
  ['listing_sales', 'conversation_id = $1', 'sold_at review_window_started_at'],
  [
    'listing_reviews',
    'sale_id in (select id from public.listing_sales where conversation_id = $1)',
    'created_at updated_at revealed_at replied_at reply_updated_at followup_at followup_updated_at',
  ],
] as const;

/** For journeys: makes all that happened in a conversation older, and runs the jobs that follow. */
export const handleTime: Handler = async (request, backend) => {
  const { pathname } = new URL(request.url);
  if (pathname !== '/time/age-deal') return notSupported(`the address ${pathname}`);
  if (!hasServiceKey(request, backend)) return json({ message: 'not_allowed' }, 403);
  const body = (await request.json()) as { conversationId: string; seconds: number };
  await backend.db.transaction(async (tx) => {
    for (const [table, belongs, columns] of DEAL_TIMES) {
      const older = columns.split(' ').map((name) => `${name} = ${name} - $2 * interval '1 s'`);
      await tx.query(`update public.${table} set ${older.join(', ')} where ${belongs}`, [
        body.conversationId,
        body.seconds,
      ]);
    }
    await tx.query('select private.expire_offers(), private.settle_reviews()');
  });
  return json({});
};
