import { readRows } from '../_shared/backend.ts';
import { Refusal } from '../_shared/refusal.ts';
import { serveForUser } from '../_shared/serve.ts';
import { checkSize, readId, signNewPhoto } from '../_shared/uploads.ts';

serveForUser(async (caller, body) => {
  const id = readId(body, 'sale_id');
  checkSize(body.size);
  // Only the buyer and the seller can read a sale.
  const sales = await readRows(caller, 'listing_sales', { select: 'id', id: `eq.${id}` });
  if (sales.length === 0) throw new Refusal(403, 'not_allowed');
  return signNewPhoto(caller, 'listing-photos', `review/${caller.id}/${id}`);
});
