import { publicPhotoUrl } from '@/data/backend';
import { mapWithConcurrency, normalizeSortOrder } from '@/data/format';
import type { PhotoRowInput } from '@/data/listings/save';
import { deleteMediaObjects } from '@/data/media/delete';
import { MAX_REVIEW_PHOTOS, type LocalImage } from '@/data/media/local-image';
import { uploadReviewPhoto } from '@/data/media/upload';

import type { ReviewDraft } from '../data/rating';

export const storedPhotos = (draft: ReviewDraft): LocalImage[] =>
  normalizeSortOrder(draft.listing_review_photos).map((row) => ({
    uri: publicPhotoUrl(row.storage_path),
    width: row.width ?? 0,
    height: row.height ?? 0,
    remoteId: row.id,
    storagePath: row.storage_path,
  }));

export class PhotoUploadError extends Error {}

/**
 * Uploads the new ones among the photos, all at once, and saves with the rows of all. When either
 * fails, whatever was uploaded is deleted again, after the slowest upload has ended.
 */
export async function saveWithPhotos(
  saleId: string,
  photos: LocalImage[],
  save: (rows: PhotoRowInput[]) => Promise<unknown>,
) {
  const uploaded: string[] = [];

  async function toRow(photo: LocalImage, sort_order: number): Promise<PhotoRowInput> {
    const { path, width, height } = photo.storagePath
      ? { ...photo, path: photo.storagePath }
      : await uploadReviewPhoto(photo, saleId).catch((cause: unknown) => {
          throw new PhotoUploadError('review_photo_upload_failed', { cause });
        });
    if (!photo.storagePath) uploaded.push(path);
    return { storage_path: path, width: width || null, height: height || null, sort_order };
  }

  try {
    await save(await mapWithConcurrency(photos, MAX_REVIEW_PHOTOS, toRow));
  } catch (error) {
    await deleteMediaObjects('listing', uploaded);
    throw error;
  }
}
