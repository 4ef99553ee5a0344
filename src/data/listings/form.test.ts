import {
  LISTING_FORM_DEFAULTS,
  listingSchema,
  parseListingDraftValues,
  resolveBrandSelection,
  toListingDraftInput,
  toListingInput,
  toMeetupPlaceInputs,
  type ListingFormValues,
} from './form';
import { OTHER_BRAND_ID, toMeetupPlaceFormValues } from './listing';

const place = {
  provider: 'google',
  placeId: 'p1',
  name: 'Metro Juárez',
  address: null,
  lat: 19.4,
  lng: -99.1,
} as const;

const complete: ListingFormValues = {
  ...LISTING_FORM_DEFAULTS,
  title: 'Silla',
  price: '0500',
  category_id: 1,
  subcategory_id: 2,
  condition: 'good',
  city_id: 3,
  meetup_places: [place],
};

const issuesOf = (change: Partial<ListingFormValues>) =>
  listingSchema
    .safeParse({ ...complete, ...change })
    .error?.issues.map(({ path, message }) => `${String(path[0])}: ${message.split('.').pop()}`) ??
  [];

test.each<[string, Partial<ListingFormValues>, string[]]>([
  ['a complete form', {}, []],
  ['a short title', { title: 'ab' }, ['title: titleLength']],
  ['a long title', { title: 'a'.repeat(81) }, ['title: titleLength']],
  ['a title padded with spaces', { title: ' a ' }, ['title: titleLength']],
  ['a title of marks without width', { title: '\u200b\u2060\u200b' }, ['title: titleLength']],
  ['a price of 0', { price: '0' }, ['price: priceInvalid']],
  ['a price with a separator', { price: '1,000' }, ['price: priceInvalid']],
  ['a price above the ceiling', { price: '10000001' }, ['price: priceInvalid']],
  ['the highest price', { price: '10000000' }, []],
  ['letters in a free listing', { price_mode: 'free', price: 'x', original_price: 'y' }, []],
  ['an equal original price', { original_price: '500' }, ['original_price: originalPriceInvalid']],
  ['a higher original price', { original_price: '501' }, []],
  [
    'an unnamed other brand',
    { brand_id: -1, brand_other: ' ' },
    ['brand_other: brandOtherRequired'],
  ],
  ['a missing item type', { item_type_required: true }, ['item_type_id: itemTypeRequired']],
  ['no delivery', { offers_in_person: false }, ['offers_in_person: deliveryRequired']],
  ['no meetup place', { meetup_places: [] }, ['meetup_places: meetupPlacesRequired']],
  [
    'no category, which holds back the rules between fields',
    { category_id: undefined, price: '' },
    ['category_id: categoryRequired'],
  ],
  [
    'a wrong length, which holds nothing back',
    { title: '', price: '' },
    ['title: titleLength', 'price: priceInvalid'],
  ],
])('%s', (_, change, issues) => expect(issuesOf(change)).toEqual(issues));

test('publishing sends what was typed, cleaned up', () => {
  const typed = { ...complete, title: ' Silla ', brand_id: OTHER_BRAND_ID, brand_other: ' Ikea ' };
  expect(toListingInput(typed)).toMatchObject({
    title: 'Silla',
    price_mxn: 500,
    original_price_mxn: null,
    brand_id: null,
    brand_other: 'Ikea',
  });
  expect(toListingInput({ ...complete, price_mode: 'free' }).price_mxn).toBe(0);
});

test('a draft keeps the form as it stands and opens with it again', () => {
  const typed: ListingFormValues = { ...LISTING_FORM_DEFAULTS, title: '  ', price: '12a' };
  const input = toListingDraftInput(typed);
  expect([input.title, input.price_mxn]).toEqual([null, null]);
  const stored = JSON.parse(JSON.stringify(input.draft_values));
  expect(parseListingDraftValues({ ...stored, later: 1 })).toEqual(typed);
  expect(parseListingDraftValues({ ...stored, price: undefined })).toBeNull();
  expect(parseListingDraftValues({ ...stored, meetup_places: Array(4).fill(place) })).toBeNull();
  expect(parseListingDraftValues(null)).toBeNull();
});

test('a typed brand finds the listed one whatever its accents and capitals', () => {
  const brands = [{ id: 9, slug: 'loreal', name_es: 'L’Oréal París' }];
  expect(resolveBrandSelection(brands, ' l’oreal   PARIS ')).toEqual({ brand_id: 9 });
  expect(resolveBrandSelection(brands, ' ')).toBeNull();
  expect(resolveBrandSelection(brands, `${'a'.repeat(39)} bcd`)).toEqual({
    brand_id: OTHER_BRAND_ID,
    brand_other: 'a'.repeat(39),
  });
});

test('meetup places keep their order there and back', () => {
  const [input] = toMeetupPlaceInputs(complete);
  const rows = [2, 0, 1].map((sort_order) => ({ ...input!, name: `${sort_order}`, sort_order }));
  const places = toMeetupPlaceFormValues([
    ...rows,
    { ...rows[0]!, provider: 'maps', sort_order: 3 },
  ]);
  expect(places.map(({ name, provider }) => name + provider)).toEqual([
    '0google',
    '1google',
    '2google',
    '2google',
  ]);
  expect(toMeetupPlaceInputs({ ...complete, offers_in_person: false })).toEqual([]);
});
