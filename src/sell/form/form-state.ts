import { zodResolver } from '@hookform/resolvers/zod';
import { createFormControl } from 'react-hook-form';

import { LISTING_FORM_DEFAULTS, listingSchema, type ListingFormValues } from '@/data/listings/form';

import { FIELD_SECTION, type ListingField } from './sections';

export type ListingPatch = Partial<ListingFormValues>;

const FIELDS = Object.keys(FIELD_SECTION) as ListingField[];

/** These make sense only together: whoever changes one of them has decided about all. */
const TOGETHER: ListingField[][] = [
  [
    'category_id',
    'subcategory_id',
    'item_type_id',
    'item_type_required',
    'brand_id',
    'brand_other',
  ],
  ['price_mode', 'price'],
  ['offers_in_person', 'meetup_places'],
];

const DELIVERY: ListingField[] = ['offers_in_person', 'offers_shipping', 'meetup_places'];

const differingFields = (a: ListingPatch, b: ListingPatch) =>
  FIELDS.filter((name) => JSON.stringify(a[name]) !== JSON.stringify(b[name]));

export type ListingFormState = ReturnType<typeof createListingFormState>;

/**
 * The values and errors of one listing form. Fields are written through `set` and never registered:
 * a registered field that is emptied falls back to its default.
 */
export function createListingFormState(defaults?: ListingPatch) {
  const defaultValues = { ...LISTING_FORM_DEFAULTS, ...defaults };
  let start: ListingPatch = defaultValues;
  let isChecking = false;
  let editCount = 0;
  const sent = new Set<ListingField>();
  const listeners = new Set<() => void>();
  const notify = () => listeners.forEach((listener) => listener());

  const form = createFormControl({ defaultValues, resolver: zodResolver(listingSchema) });
  form.subscribe({ formState: { values: true, errors: true }, callback: notify });

  const values = (): ListingFormValues => form.getValues();

  // The requirement of an item type follows the subcategory by itself.
  const changedFields = (from = start) =>
    differingFields(values(), from).filter((name) => name !== 'item_type_required');

  function write(patch: ListingPatch) {
    form.setValues(patch);
    if (isChecking) void form.trigger();
  }

  /** Defaults that arrive late fill what the seller has left alone. */
  function adoptDefaults(late: ListingPatch) {
    const next = { ...LISTING_FORM_DEFAULTS, ...late };
    const changed: ListingField[] = [...changedFields(), ...sent];
    const decided = TOGETHER.filter((names) => names.some((name) => changed.includes(name)));
    // Who has said where the thing is goes on from what the form shows, not from a listing elsewhere.
    const isPlaced = start.city_id === undefined && changed.includes('city_id');
    const kept = [...changed, ...decided.flat(), ...(isPlaced ? DELIVERY : [])];
    const taken = differingFields(start, next).filter((name) => !kept.includes(name));
    start = next;
    write(Object.fromEntries(taken.map((name) => [name, next[name]])));
    notify();
  }

  return {
    values,
    adoptDefaults,
    /** Grows whenever the seller changes something. */
    editCount: () => editCount,

    set(patch: ListingPatch) {
      if (differingFields({ ...values(), ...patch }, values()).length > 0) editCount += 1;
      write(patch);
    },

    /** Takes over what is stored by now, before a save replaces it. */
    catchUp(stored: ListingPatch) {
      adoptDefaults(stored);
      // Without an answer nobody knows whether these were stored: from now on the form alone decides.
      changedFields().forEach((name) => sent.add(name));
    },

    hasChanges: () => changedFields({ ...LISTING_FORM_DEFAULTS, ...start }).length > 0,
    errorKey: (name: ListingField) => form.getFieldState(name).error?.message,
    fieldsInError: () => FIELDS.filter((name) => form.getFieldState(name).invalid),

    /** From now on every change is checked too. */
    validate() {
      isChecking = true;
      return form.trigger();
    },

    /**
     * Values that were noted down as text, which leaves out the empty ones. Without the defaults of
     * then, all are the seller's own.
     */
    restore(noted: ListingPatch, defaultsThen: ListingPatch = {}) {
      start = defaultsThen;
      write(Object.fromEntries(FIELDS.map((name) => [name, noted[name]])));
    },

    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
