import { useState } from 'react';

import type { LocalImage } from '@/data/media/local-image';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { useSubmitReview, type ReviewInput } from '../data/writes';
import { reviewSubmissionErrorKey } from '../errors';
import { PhotoUploadError, saveWithPhotos } from './review-photos';

export type Rating = Omit<ReviewInput, 'photos'> & { photos: LocalImage[] };

const errorKey = (error: unknown) =>
  error instanceof PhotoUploadError
    ? 'reviews.photos.uploadFailed'
    : reviewSubmissionErrorKey(error);

/**
 * Saves the form. It stays busy where `onSaved` answers that the screen is leaving. `hasArrived` tells that
 * what is written is stored: then perhaps only the answer was lost.
 */
export function useSaveRating(saleId: string, onSaved: () => boolean, hasArrived = false) {
  const submit = useSubmitReview(saleId);
  const oneAtATime = useOneAtATime();
  const { message, attempt } = useFailure({ hasArrived });
  const [isBusy, setIsBusy] = useState(false);

  const save = ({ photos, ...rating }: Rating) =>
    oneAtATime(async () => {
      setIsBusy(true);
      const isSaved = await attempt(
        () =>
          saveWithPhotos(saleId, photos, (rows) => submit.mutateAsync({ ...rating, photos: rows })),
        errorKey,
      );
      const isLeaving = isSaved && onSaved();
      if (!isLeaving) setIsBusy(false);
    });

  return { save, isBusy, message };
}
