import { supabase } from '@/data/backend';
import type { ListingUploads } from '@/data/listings/save';
import type { LocalImage } from '@/data/media/local-image';
import { uploadListingPhoto, type UploadedPhoto } from '@/data/media/upload';

/** Uploads without a screen: each photo once, when it is waited for. */
export function createUploads(sellerId: string): ListingUploads {
  let draftId: string | undefined;
  const stored = new Map<string, UploadedPhoto>();

  const uploadedRows = (photos: LocalImage[]) =>
    photos.flatMap(({ uri }, position) => {
      const photo = stored.get(uri);
      if (!photo) return [];
      const { path, width, height } = photo;
      return [{ storage_path: path, width, height, sort_order: position }];
    });

  async function ensureDraftListing() {
    if (draftId) return draftId;
    const { data, error } = await supabase
      .from('listings')
      .insert({ seller_id: sellerId, status: 'draft' })
      .select('id')
      .single();
    if (error) throw error;
    return (draftId = data.id);
  }

  return {
    ensureDraftListing,
    uploadedRows,
    async settle(photos) {
      const listingId = await ensureDraftListing();
      const missing = photos.filter(({ uri }) => !stored.has(uri));
      const answers = await Promise.allSettled(
        missing.map(async (photo) =>
          stored.set(photo.uri, await uploadListingPhoto(photo, listingId)),
        ),
      );
      const failed = answers.find((answer) => answer.status === 'rejected');
      if (failed) throw failed.reason;
      return uploadedRows(photos);
    },
    release() {},
    reset() {
      draftId = undefined;
      stored.clear();
    },
  };
}
