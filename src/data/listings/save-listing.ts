import { hashKey, onlineManager } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import type { Json } from '@/data/backend/database.types';
import { normalizeSortOrder } from '@/data/format';
import { whenOnline } from '@/data/load-state';

import type { ListingInput, MeetupPlaceInput } from './form';

export type PhotoRowInput = {
  storage_path: string;
  width: number | null;
  height: number | null;
  /** 0 is the cover. */
  sort_order: number;
};

type Save = {
  listingId: string;
  input: ListingInput;
  meetupPlaces: MeetupPlaceInput[];
  photos: PhotoRowInput[];
  activate: boolean;
};

export type SavedListing = { listingId: string; activated: boolean };

const ASK_AGAIN_MS = 2000;
/** How long a save waits for what became of it, before the person gets the form back. */
const PATIENCE_MS = 5000;

/** The save got no answer, and nobody can tell yet what became of it. */
export class UnansweredSaveError extends Error {
  override name = 'UnansweredSaveError';

  /** `outcome` comes as soon as the backend can be asked: null when nothing was saved. */
  constructor(readonly outcome: Promise<SavedListing | null>) {
    super('save_unanswered');
  }
}

const SAVED_COLUMNS = `title, description, price_mxn, original_price_mxn, category_id, subcategory_id,
  item_type_id, brand_id, brand_other, condition, offers_in_person, offers_shipping, city_id,
  status, draft_data, listing_photos(storage_path, sort_order),
  listing_meetup_places(place_id, name, address, sort_order)`;

/** What can be compared. The backend rounds positions, so they stay out. */
const contentOf = (
  input: object,
  photos: { storage_path: string; sort_order: number }[],
  places: { place_id: string | null; name: string; address: string | null; sort_order: number }[],
) =>
  hashKey([
    { draft_values: null, ...input },
    normalizeSortOrder(photos).map(({ storage_path }) => storage_path),
    normalizeSortOrder(places).map(({ place_id, name, address }) => [place_id, name, address]),
  ]);

/** What became of a save: null when the listing isn't as it would be, undefined when nobody can tell. */
async function readOutcome({ listingId, input, meetupPlaces, photos, activate }: Save) {
  const { data, error } = await supabase
    .from('listings')
    .select(SAVED_COLUMNS)
    .eq('id', listingId)
    .maybeSingle();
  if (error) return undefined;
  if (!data || data.status === 'deleted') return null;
  const { status, draft_data, listing_photos, listing_meetup_places, ...columns } = data;
  const stored = contentOf(
    { ...columns, ...(draft_data as object) },
    listing_photos,
    listing_meetup_places,
  );
  const activated = status !== 'draft';
  const isSaved = stored === contentOf(input, photos, meetupPlaces) && (activated || !activate);
  return isSaved ? { listingId, activated } : null;
}

const pause = (ms: number) => new Promise<undefined>((resolve) => setTimeout(resolve, ms));

async function findOutcome(save: Save): Promise<SavedListing | null> {
  while (true) {
    const outcome = await readOutcome(save);
    if (outcome !== undefined) return outcome;
    await pause(ASK_AGAIN_MS);
    await whenOnline();
  }
}

/** Writes the whole listing at once and answers the photos that it no longer uses. */
export async function saveListing(save: Save): Promise<string[]> {
  if (!onlineManager.isOnline()) throw new Error('Network request failed');
  const { data, error } = await supabase.rpc('save_listing', {
    p_listing_id: save.listingId,
    p_input: save.input as Json,
    p_places: save.meetupPlaces,
    p_photos: save.photos,
    p_activate: save.activate,
  });
  if (!error) return data ?? [];
  if (error.code) throw error;

  // Without a code it is no refusal: perhaps only the answer was lost.
  const outcome = findOutcome(save);
  const known = await Promise.race([outcome, pause(PATIENCE_MS)]);
  if (known === undefined) throw new UnansweredSaveError(outcome);
  if (known === null) throw error;
  return [];
}
