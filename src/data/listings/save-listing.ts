import { onlineManager } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import type { Json } from '@/data/backend/database.types';
import { whenOnline } from '@/data/load-state';
import { newUuid } from '@/data/uuid';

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

/** What became of a save: null when the listing doesn't have it, undefined when nobody can tell. */
async function readOutcome(listingId: string, saveId: string) {
  const { data, error } = await supabase
    .from('listings')
    .select('status')
    .match({ id: listingId, last_save_id: saveId })
    .neq('status', 'deleted')
    .maybeSingle();
  if (error) return undefined;
  return data && { listingId, activated: data.status !== 'draft' };
}

const pause = (ms: number) => new Promise<undefined>((resolve) => setTimeout(resolve, ms));

async function findOutcome(listingId: string, saveId: string): Promise<SavedListing | null> {
  while (true) {
    const outcome = await readOutcome(listingId, saveId);
    if (outcome !== undefined) return outcome;
    await pause(ASK_AGAIN_MS);
    await whenOnline();
  }
}

/** Writes the whole listing at once and answers the photos that it no longer uses. */
export async function saveListing(save: Save): Promise<string[]> {
  if (!onlineManager.isOnline()) throw new Error('Network request failed');
  const saveId = newUuid();
  const { data, error } = await supabase.rpc('save_listing', {
    p_listing_id: save.listingId,
    p_input: save.input as Json,
    p_places: save.meetupPlaces,
    p_photos: save.photos,
    p_activate: save.activate,
    p_save_id: saveId,
  });
  if (!error) return data ?? [];
  if (error.code) throw error;

  // Without a code it is no refusal: perhaps only the answer was lost.
  const outcome = findOutcome(save.listingId, saveId);
  const known = await Promise.race([outcome, pause(PATIENCE_MS)]);
  if (known === undefined) throw new UnansweredSaveError(outcome);
  if (known === null) throw error;
  return [];
}
