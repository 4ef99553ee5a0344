import { createContext, use, useSyncExternalStore } from 'react';

import { useTranslate, type TextKey } from '@/ui/i18n';

import type { ListingFormState } from './form-state';
import { sectionHasError, type ListingField, type ListingSection } from './sections';

export const ListingFormContext = createContext<ListingFormState | null>(null);

export function useListingForm() {
  const form = use(ListingFormContext);
  if (!form) throw new Error('A listing field stands outside its form');
  return form;
}

/** Draws the caller again only when this one reading changes. */
export function useFormReading<Reading>(read: (form: ListingFormState) => Reading) {
  const form = useListingForm();
  return useSyncExternalStore(form.subscribe, () => read(form));
}

export const useFieldValue = <Name extends ListingField>(name: Name) =>
  useFormReading((form) => form.values()[name]);

/** The message of the first of these fields that is in error. */
export function useFieldError(...names: ListingField[]) {
  const { translate } = useTranslate();
  const key = useFormReading((form) => names.map(form.errorKey).find(Boolean));
  return key && translate(key as TextKey);
}

export const useIsSectionInvalid = (section: ListingSection) =>
  useFormReading((form) => sectionHasError(form.fieldsInError(), section));
