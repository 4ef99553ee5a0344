import { z } from 'zod';

import { normalizeText } from '@/data/normalize-text';
import type { Brand } from '@/data/taxonomy';
import { VISIBLE } from '@/data/visible-text';
import type { TextKey } from '@/ui/i18n';

import { CONDITIONS, OTHER_BRAND_ID, type Condition, type MeetupPlaceRow } from './listing';

export const MAX_MEETUP_PLACES = 3;
export const MAX_BRAND_LENGTH = 40;
const MAX_PRICE = 10_000_000;

const message = (key: TextKey) => ({ error: key });

const meetupPlaceSchema = z.object({
  provider: z.enum(['google', 'current']),
  placeId: z.string().nullable(),
  name: z.string().min(1).max(160),
  address: z.string().max(300).nullable(),
  lat: z.number().min(-90).max(90),
  lng: z.number().min(-180).max(180),
});

const fieldsSchema = z.object({
  title: z
    .string()
    .trim()
    .refine(
      (title) => title.length >= 3 && title.length <= 80 && VISIBLE.test(title),
      message('listing.errors.titleLength'),
    ),
  description: z.string().max(2000),
  price_mode: z.enum(['sale', 'free']),
  price: z.string(),
  original_price: z.string(),
  category_id: z.number(message('listing.errors.categoryRequired')),
  subcategory_id: z.number(message('listing.errors.subcategoryRequired')),
  item_type_required: z.boolean(),
  item_type_id: z.number().optional(),
  brand_id: z.number().optional(),
  brand_other: z.string().trim().max(MAX_BRAND_LENGTH).optional(),
  condition: z.enum(CONDITIONS, message('listing.errors.conditionRequired')),
  offers_in_person: z.boolean(),
  offers_shipping: z.boolean(),
  city_id: z.number(message('listing.errors.cityRequired')),
  meetup_places: z.array(meetupPlaceSchema).max(MAX_MEETUP_PLACES),
});

type ValidListingValues = z.output<typeof fieldsSchema>;

type Chosen = 'category_id' | 'subcategory_id' | 'condition' | 'city_id';

/** What the sell form holds: texts as typed, choices absent until they are made. */
export type ListingFormValues = Omit<ValidListingValues, Chosen> &
  Partial<Pick<ValidListingValues, Chosen>>;

export const LISTING_FORM_DEFAULTS: ListingFormValues = {
  title: '',
  description: '',
  price_mode: 'sale',
  price: '',
  original_price: '',
  item_type_required: false,
  offers_in_person: true,
  offers_shipping: false,
  meetup_places: [],
};

/** The whole pesos that the text spells, or null. */
function readPesos(text: string): number | null {
  return /^\d+$/.test(text) && Number(text) <= MAX_PRICE ? Number(text) : null;
}

function brokenRules(values: ValidListingValues) {
  const broken: [keyof ValidListingValues, TextKey][] = [];
  if (values.price_mode === 'sale') {
    const original = readPesos(values.original_price);
    if (!readPesos(values.price)) broken.push(['price', 'listing.errors.priceInvalid']);
    if (values.original_price && (original === null || original <= Number(values.price))) {
      broken.push(['original_price', 'listing.errors.originalPriceInvalid']);
    }
  }
  if (values.brand_id === OTHER_BRAND_ID && !VISIBLE.test(values.brand_other ?? '')) {
    broken.push(['brand_other', 'listing.errors.brandOtherRequired']);
  }
  if (values.item_type_required && values.item_type_id === undefined) {
    broken.push(['item_type_id', 'listing.errors.itemTypeRequired']);
  }
  if (!values.offers_in_person && !values.offers_shipping) {
    broken.push(['offers_in_person', 'listing.errors.deliveryRequired']);
  }
  if (values.offers_in_person && values.meetup_places.length === 0) {
    broken.push(['meetup_places', 'listing.errors.meetupPlacesRequired']);
  }
  return broken;
}

/** The rules for publishing; the messages are text keys. */
export const listingSchema: z.ZodType<ValidListingValues, ListingFormValues> =
  fieldsSchema.superRefine((values, context) => {
    for (const [field, key] of brokenRules(values)) {
      context.addIssue({ code: 'custom', path: [field], message: key });
    }
  });

const draftSchema = z.object({
  ...fieldsSchema.shape,
  title: z.string(),
  description: z.string(),
  category_id: z.number().nullable(),
  subcategory_id: z.number().nullable(),
  item_type_id: z.number().nullable(),
  brand_id: z.number().nullable(),
  brand_other: z.string().nullable(),
  condition: z.enum(CONDITIONS).nullable(),
  city_id: z.number().nullable(),
});

/** The form as a draft keeps it. */
type ListingDraftValues = z.output<typeof draftSchema>;

export type ListingInput = {
  title: string | null;
  description: string;
  price_mxn: number | null;
  original_price_mxn: number | null;
  category_id: number | null;
  subcategory_id: number | null;
  item_type_id: number | null;
  brand_id: number | null;
  brand_other: string | null;
  condition: Condition | null;
  offers_in_person: boolean;
  offers_shipping: boolean;
  city_id: number | null;
  draft_values?: ListingDraftValues | null;
};

/** What publishing saves, from values that passed the rules. */
export function toListingInput(values: ListingFormValues): ListingInput {
  const isFree = values.price_mode === 'free';
  const isOtherBrand = values.brand_id === OTHER_BRAND_ID;
  return {
    title: values.title.trim(),
    description: values.description.trim(),
    price_mxn: isFree ? 0 : readPesos(values.price),
    original_price_mxn: isFree ? null : readPesos(values.original_price),
    category_id: values.category_id ?? null,
    subcategory_id: values.subcategory_id ?? null,
    item_type_id: values.item_type_id ?? null,
    brand_id: isOtherBrand ? null : (values.brand_id ?? null),
    brand_other: (isOtherBrand && values.brand_other?.trim()) || null,
    condition: values.condition ?? null,
    offers_in_person: values.offers_in_person,
    offers_shipping: values.offers_shipping,
    city_id: values.city_id ?? null,
  };
}

/** What saving a draft keeps: all that can be read, and the form itself as it stands. */
export const toListingDraftInput = (values: ListingFormValues): ListingInput => ({
  ...toListingInput(values),
  title: values.title.trim() || null,
  draft_values: {
    title: values.title,
    description: values.description,
    price_mode: values.price_mode,
    price: values.price,
    original_price: values.original_price,
    category_id: values.category_id ?? null,
    subcategory_id: values.subcategory_id ?? null,
    item_type_required: values.item_type_required,
    item_type_id: values.item_type_id ?? null,
    brand_id: values.brand_id ?? null,
    brand_other: values.brand_other ?? null,
    condition: values.condition ?? null,
    offers_in_person: values.offers_in_person,
    offers_shipping: values.offers_shipping,
    city_id: values.city_id ?? null,
    meetup_places: values.meetup_places,
  },
});

/** The form values that a draft has kept, or null when they can't be read. */
export function parseListingDraftValues(raw: unknown): ListingFormValues | null {
  const { data } = draftSchema.safeParse(raw);
  if (!data) return null;
  const chosen = Object.entries(data).filter(([, value]) => value !== null);
  return Object.fromEntries(chosen) as ListingFormValues;
}

type BrandSelection = { brand_id: number; brand_other?: string };

/** The listed brand that the text names, else the text as another brand. */
export function resolveBrandSelection(
  brands: readonly Brand[],
  text: string,
): BrandSelection | null {
  const wanted = normalizeText(text);
  if (!wanted) return null;
  const brand = brands.find(({ name_es }) => normalizeText(name_es) === wanted);
  if (brand) return { brand_id: brand.id };
  const typed = text.trim().slice(0, MAX_BRAND_LENGTH).trimEnd();
  return { brand_id: OTHER_BRAND_ID, brand_other: typed };
}

export type MeetupPlaceInput = Omit<MeetupPlaceRow, 'id'>;

export const toMeetupPlaceInputs = (
  values: Pick<ListingFormValues, 'offers_in_person' | 'meetup_places'>,
): MeetupPlaceInput[] =>
  (values.offers_in_person ? values.meetup_places : []).map(
    ({ placeId, provider, name, address, lat, lng }, position) => ({
      provider,
      place_id: placeId,
      name,
      address,
      lat,
      lng,
      sort_order: position,
    }),
  );
