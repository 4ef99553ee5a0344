import { useState } from 'react';

import { normalizeSortOrder } from '@/data/format';
import type { LocalImage } from '@/data/media/local-image';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { useMyReviewDraft, type ReviewDraft } from '../data/rating';
import { useSubmitReview, type ReviewInput } from '../data/writes';
import { reviewSubmissionErrorKey } from '../errors';
import { PhotoUploadError, saveWithPhotos } from './review-photos';

type Rating = Omit<ReviewInput, 'photos'> & { photos: LocalImage[] };

const errorKey = (error: unknown) =>
  error instanceof PhotoUploadError
    ? 'reviews.photos.uploadFailed'
    : reviewSubmissionErrorKey(error);

/** Whether the stored review is the one that was sent. */
function isAsSent(stored: ReviewDraft, { rating, body, photos = [], tagIds = [] }: ReviewInput) {
  const paths = normalizeSortOrder(stored.listing_review_photos).map((row) => row.storage_path);
  const tags = stored.listing_review_tags;
  return (
    stored.rating === rating &&
    (stored.body ?? '') === body.trim() &&
    paths.join() === photos.map((row) => row.storage_path).join() &&
    tags.length === tagIds.length &&
    tags.every((tag) => tagIds.includes(tag.tag_id))
  );
}

/** Saves the form. After a success it stays busy: the screen is leaving. */
export function useSaveRating(saleId: string, onSaved: () => void) {
  const submit = useSubmitReview(saleId);
  const oneAtATime = useOneAtATime();
  const stored = useMyReviewDraft(saleId).data;
  const sent = submit.variables;
  const hasArrived = Boolean(stored && sent && isAsSent(stored, sent));
  const { message, attempt } = useFailure({ hasArrived });
  const [isBusy, setIsBusy] = useState(false);

  const save = ({ photos, ...rating }: Rating) =>
    oneAtATime(async () => {
      setIsBusy(true);
      // Its photos may not get as far as the former try did.
      submit.reset();
      const isSaved = await attempt(
        () =>
          saveWithPhotos(saleId, photos, (rows) => submit.mutateAsync({ ...rating, photos: rows })),
        errorKey,
      );
      if (isSaved) onSaved();
      else setIsBusy(false);
    });

  return { save, isBusy, message };
}
