import type { Preview } from '../../scripts/preview';

import { createParty } from './deal-calls';
import { storeCovers } from './feed-covers';
import { publishAs, type Offer } from './feed-listings';

/** A seller with a name and one listing of theirs, with its photos stored. */
export async function offerListing(preview: Preview, offer: Offer, photoCount = 1) {
  const seller = await createParty(preview, 'Sofía Vega');
  const listing = await publishAs(preview.backend, seller.device, offer);
  const paths = Array.from({ length: photoCount }, (_, order) =>
    order === 0 ? listing.coverPath : listing.coverPath.replace('.jpg', `${order}.jpg`),
  );
  await preview.sql(
    `insert into listing_photos (listing_id, storage_path, sort_order)
     select $1, path, place from unnest($2::text[]) with ordinality as more (path, place)`,
    listing.id,
    paths.slice(1),
  );
  await storeCovers(
    preview.backend,
    paths.map((coverPath) => ({ ...listing, coverPath })),
  );
  return { seller, listing, address: `/listing/${listing.id}` };
}
