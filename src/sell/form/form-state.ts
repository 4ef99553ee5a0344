import { zodResolver } from '@hookform/resolvers/zod';
import { createFormControl } from 'react-hook-form';

import { LISTING_FORM_DEFAULTS, listingSchema, type ListingFormValues } from '@/data/listings/form';

import { FIELD_SECTION, type ListingField } from './sections';

export type ListingPatch = Partial<ListingFormValues>;

const FIELDS = Object.keys(FIELD_SECTION) as ListingField[];

/** These make sense only together: whoever changes one of them has decided about all. */
const TAXONOMY: ListingField[] = [
  'category_id',
  'subcategory_id',
  'item_type_id',
  'item_type_required',
  'brand_id',
  'brand_other',
];

const differingFields = (a: ListingFormValues, b: ListingFormValues) =>
  FIELDS.filter((name) => JSON.stringify(a[name]) !== JSON.stringify(b[name]));

export type ListingFormState = ReturnType<typeof createListingFormState>;

/**
 * The values and errors of one listing form. Fields are written through `set` and never registered:
 * a registered field that is emptied falls back to its default.
 */
export function createListingFormState(defaults?: ListingPatch) {
  let start = { ...LISTING_FORM_DEFAULTS, ...defaults };
  let isChecking = false;
  const listeners = new Set<() => void>();
  const notify = () => listeners.forEach((listener) => listener());

  const form = createFormControl({ defaultValues: start, resolver: zodResolver(listingSchema) });
  form.subscribe({ formState: { values: true, errors: true }, callback: notify });

  const values = (): ListingFormValues => form.getValues();

  // The requirement of an item type follows the subcategory by itself.
  const changedFields = () =>
    differingFields(values(), start).filter((name) => name !== 'item_type_required');

  function set(patch: ListingPatch) {
    form.setValues(patch);
    if (isChecking) void form.trigger();
  }

  return {
    values,
    set,
    hasChanges: () => changedFields().length > 0,
    errorKey: (name: ListingField) => form.getFieldState(name).error?.message,
    fieldsInError: () => FIELDS.filter((name) => form.getFieldState(name).invalid),

    /** From now on every change is checked too. */
    validate() {
      isChecking = true;
      return form.trigger();
    },

    /** Defaults that arrive late fill what the seller has left alone. */
    adoptDefaults(late: ListingPatch) {
      const next = { ...LISTING_FORM_DEFAULTS, ...late };
      const changed = changedFields();
      const kept = changed.some((name) => TAXONOMY.includes(name))
        ? [...changed, ...TAXONOMY]
        : changed;
      const taken = differingFields(start, next).filter((name) => !kept.includes(name));
      start = next;
      set(Object.fromEntries(taken.map((name) => [name, next[name]])));
      notify();
    },

    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
