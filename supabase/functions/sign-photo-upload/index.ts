import { readRows } from '../_shared/backend.ts';
import { Refusal } from '../_shared/refusal.ts';
import { serveForUser } from '../_shared/serve.ts';
import { checkSize, readId, signNewPhoto } from '../_shared/uploads.ts';

type Listing = { seller_id: string; status: string };

serveForUser(async (caller, body) => {
  const id = readId(body, 'listing_id');
  checkSize(body.size);
  const [listing] = await readRows<Listing>(caller, 'listings', {
    select: 'seller_id,status',
    id: `eq.${id}`,
  });
  if (listing?.seller_id !== caller.id || listing.status === 'deleted') {
    throw new Refusal(403, 'not_allowed');
  }
  return signNewPhoto(caller, 'listing-photos', `listing/${caller.id}/${id}`);
});
