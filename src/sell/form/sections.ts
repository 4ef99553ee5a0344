import type { ListingFormValues } from '@/data/listings/form';
import type { TextKey } from '@/ui/i18n';

export const LISTING_SECTIONS = ['photos', 'compose', 'details', 'price', 'delivery'] as const;

export type ListingSection = (typeof LISTING_SECTIONS)[number];
export type ListingField = keyof ListingFormValues;
type SectionCompleteness = Record<ListingSection, boolean>;

export const FIELD_SECTION: Readonly<Record<ListingField, ListingSection>> = {
  title: 'compose',
  description: 'compose',
  category_id: 'details',
  subcategory_id: 'details',
  item_type_required: 'details',
  item_type_id: 'details',
  brand_id: 'details',
  brand_other: 'details',
  condition: 'details',
  price_mode: 'price',
  price: 'price',
  original_price: 'price',
  offers_in_person: 'delivery',
  offers_shipping: 'delivery',
  city_id: 'delivery',
  meetup_places: 'delivery',
};

export const sectionLabelKey = (section: ListingSection): TextKey =>
  `listing.progress.sections.${section}`;

/** Whether each section is filled in; whether its values are allowed is the schema's business. */
export const sectionCompleteness = (
  values: ListingFormValues,
  hasPhotos: boolean,
): SectionCompleteness => ({
  photos: hasPhotos,
  compose: values.title.trim().length >= 3,
  details:
    values.category_id !== undefined &&
    values.subcategory_id !== undefined &&
    values.condition !== undefined &&
    (!values.item_type_required || values.item_type_id !== undefined),
  price: values.price_mode === 'free' || (/^\d+$/.test(values.price) && Number(values.price) > 0),
  delivery:
    values.city_id !== undefined &&
    (values.offers_in_person ? values.meetup_places.length > 0 : values.offers_shipping),
});

export const sectionHasError = (fieldsInError: readonly string[], section: ListingSection) =>
  fieldsInError.some((name) => FIELD_SECTION[name as ListingField] === section);

export const outstandingSections = (
  fieldsInError: readonly string[],
  completeness: SectionCompleteness,
) =>
  LISTING_SECTIONS.filter(
    (section) => !completeness[section] || sectionHasError(fieldsInError, section),
  );
