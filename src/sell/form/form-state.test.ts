import { LISTING_FORM_DEFAULTS, type ListingFormValues } from '@/data/listings/form';
import type { PickedPlace } from '@/data/places/places';
import type { Category } from '@/data/taxonomy';

import { canAddPlace } from '../delivery/meetup-places';
import { listingFormActions } from '../details/form-actions';
import { createListingFormState, type ListingPatch } from './form-state';
import { outstandingSections, sectionCompleteness } from './sections';

const stored: ListingFormValues = {
  ...LISTING_FORM_DEFAULTS,
  title: 'Silla',
  price: '500',
  category_id: 1,
  subcategory_id: 10,
  item_type_id: 100,
  item_type_required: true,
  brand_id: 7,
  condition: 'good',
  offers_in_person: false,
  offers_shipping: true,
  city_id: 3,
};

const metro: PickedPlace = {
  provider: 'google',
  placeId: 'metro',
  name: 'Metro Coyoacán',
  address: null,
  lat: 19.36,
  lng: -99.17,
};

test.each<[ListingPatch, string[], string[]]>([
  [{}, [], []],
  [{ title: ' ab ' }, [], ['compose']],
  [{ item_type_id: undefined }, [], ['details']],
  [{ price: '0' }, [], ['price']],
  [{ price: '007' }, [], []],
  [{ price: '', price_mode: 'free' }, [], []],
  [{ offers_in_person: true }, [], ['delivery']],
  [{ offers_shipping: false }, [], ['delivery']],
  [{}, ['city_id', 'unknown', 'title'], ['compose', 'delivery']],
])('%j with errors in %j leaves %j outstanding', (change, errors, outstanding) => {
  const completeness = sectionCompleteness({ ...stored, ...change }, true);
  expect(outstandingSections(errors, completeness)).toEqual(outstanding);
});

describe('late defaults', () => {
  test('fill what was left alone, and are no change themselves', () => {
    const form = createListingFormState();
    form.set({ title: 'Mesa' });
    form.adoptDefaults({ title: 'Silla', city_id: 3 });
    expect(form.values()).toMatchObject({ title: 'Mesa', city_id: 3 });
    form.set({ title: 'Silla' });
    expect(form.hasChanges()).toBe(false);
  });

  test('bring no other way to hand over to a seller who has said where', () => {
    const form = createListingFormState();
    form.set({ city_id: 4 });
    form.adoptDefaults({ city_id: 3, offers_shipping: true, meetup_places: [metro] });
    expect(form.values()).toEqual({ ...LISTING_FORM_DEFAULTS, city_id: 4 });
  });

  test.each<[string, ListingPatch, ListingPatch]>([
    ['a price', { price: '450' }, { price_mode: 'free', price: '' }],
    ['a place to meet', { meetup_places: [metro] }, { offers_in_person: false }],
  ])('leave %s, though another device has done away with it', (_, change, elsewhere) => {
    const before = { ...stored, offers_in_person: true };
    const form = createListingFormState(before);
    form.set(change);
    form.adoptDefaults({ ...before, ...elsewhere, title: 'Silla azul' });
    expect(form.values()).toEqual({ ...before, ...change, title: 'Silla azul' });
  });

  test('bring nothing back that was undone after a save without an answer', () => {
    const form = createListingFormState(stored);
    form.set({ price: '450' });
    form.catchUp(stored);
    form.set({ price: '500' });
    form.catchUp({ ...stored, price: '450' });
    expect(form.values().price).toBe('500');
  });

  test.each<[string, ListingPatch]>([
    ['the same listing', {}],
    ['a listing changed on another device', { subcategory_id: 11, brand_other: 'Acme' }],
  ])('of %s bring nothing back that a new category has cleared', (_, change) => {
    const form = createListingFormState(stored);
    listingFormActions(form, () => []).applyCategory(2);
    form.adoptDefaults({ ...stored, ...change });
    const { category_id, subcategory_id, item_type_id, brand_id, brand_other } = form.values();
    expect([category_id, subcategory_id, item_type_id, brand_id, brand_other]).toEqual([
      2,
      ...Array(4).fill(undefined),
    ]);
    expect(form.values().item_type_required).toBe(false);
  });
});

test('errors wait for the first attempt, then follow every change, also of another field', async () => {
  const form = createListingFormState(stored);
  form.set({ title: '   ', original_price: '400' });
  expect(form.fieldsInError()).toEqual([]);
  expect(await form.validate()).toBe(false);
  expect(form.fieldsInError()).toEqual(['title', 'original_price']);
  form.set({ price: '300' });
  await new Promise((resolve) => setTimeout(resolve));
  expect(form.fieldsInError()).toEqual(['title']);
});

test('a service is new, and stays so under the next category', () => {
  const form = createListingFormState(stored);
  const actions = listingFormActions(form, () => [{ id: 2, kind: 'service' } as Category]);
  actions.applyCategory(2);
  actions.applyCategory(1);
  expect(form.values().condition).toBe('new');
});

test.each([
  ['the same id elsewhere', 'a', 2, false],
  ['no id at the same position', null, 1, false],
  ['another id at the same position', 'b', 1, true],
])('a meetup place with %s', (_, placeId, lat, isAdded) => {
  const chosen = {
    provider: 'google',
    placeId: 'a',
    name: '',
    address: null,
    lat: 1,
    lng: 1,
  } as const;
  expect(canAddPlace([chosen], { ...chosen, placeId, lat })).toBe(isAdded);
});
