import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { fetchListing } from '@/data/listings/detail';
import {
  toListingDraftInput,
  toListingInput,
  toMeetupPlaceInputs,
  type ListingFormValues,
} from '@/data/listings/form';
import { OTHER_BRAND_ID } from '@/data/listings/listing';
import { saveListing } from '@/data/listings/save-listing';
import { uploadListingPhoto } from '@/data/media/upload';
import { addListings } from '@/data/testing/listings';
import { signInAsNewPerson } from '@/data/testing/people';
import { takePhoto } from '@/data/testing/phone';

import { valuesToEdit } from './stored-listing';

const backend = withLocalBackend();

type Chosen = Record<'category_id' | 'subcategory_id' | 'item_type_id' | 'city_id', number>;

test.each([
  ['published listing', toListingInput, true],
  ['draft', toListingDraftInput, false],
])('a %s opens again as its form was filled in', async (_, toInput, activate) => {
  const { id: sellerId } = await signInAsNewPerson(backend.current);
  const [listingId] = await addListings(sellerId, { status: 'draft' });
  const [chosen] = await sql<Chosen>(
    `select category_id, subcategory_id, item_types.id as item_type_id,
       (select min(id) from cities) as city_id
     from item_types join subcategories on subcategories.id = subcategory_id
     where not is_selectable limit 1`,
  );
  const values: Required<ListingFormValues> = {
    ...chosen!,
    title: 'Silla',
    description: 'De pino',
    price_mode: 'sale',
    price: '500',
    original_price: '900',
    item_type_required: true,
    brand_id: OTHER_BRAND_ID,
    brand_other: 'Encinos',
    condition: 'good',
    offers_in_person: true,
    offers_shipping: true,
    meetup_places: [
      { provider: 'google', placeId: 'p', name: 'Metro', address: 'Centro', lat: 19.4, lng: -99.1 },
    ],
  };
  const { path } = await uploadListingPhoto(takePhoto(), listingId!);
  await saveListing({
    listingId: listingId!,
    input: toInput(values),
    meetupPlaces: toMeetupPlaceInputs(values),
    photos: [{ storage_path: path, width: null, height: null, sort_order: 0 }],
    activate,
  });
  expect(valuesToEdit((await fetchListing(listingId!))!)).toEqual(values);
});
