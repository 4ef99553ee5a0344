import { supabase } from '@/data/backend';
import { ensureThere } from '@/data/backend/already-there';
import { whenOnline } from '@/data/load-state';
import { deleteMediaObjects } from '@/data/media/delete';

/** The row that a new listing's photos are stored under. Asking twice makes it once. */
export async function insertDraft(id: string, sellerId: string | null): Promise<string> {
  if (!sellerId) throw new Error('authentication_required');
  await ensureThere(() =>
    supabase
      .from('listings')
      .insert({ id, seller_id: sellerId, status: 'draft' })
      .select('id')
      .single(),
  );
  return id;
}

/**
 * Deletes a draft and its files as soon as there is a network, but not one that was saved. The backend
 * sweeps up what fails.
 */
export async function abandonDraft(id: string, paths: string[]) {
  await whenOnline();
  await supabase.rpc('delete_unpublished_listing', { p_listing_id: id });
  await deleteMediaObjects('listing', paths);
}
