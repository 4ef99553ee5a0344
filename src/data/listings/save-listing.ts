import { supabase } from '@/data/backend';
import type { Json } from '@/data/backend/database.types';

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

/** Writes the whole listing at once and answers the photos that it no longer uses. */
export async function saveListing(save: Save): Promise<string[]> {
  const { data, error } = await supabase.rpc('save_listing', {
    p_listing_id: save.listingId,
    p_input: save.input as Json,
    p_places: save.meetupPlaces,
    p_photos: save.photos,
    p_activate: save.activate,
  });
  if (error) throw error;
  return data ?? [];
}
