import { useRef, useState } from 'react';

import type { LocalImage } from '@/data/media/local-image';
import type { TextKey } from '@/ui/i18n';

import { useSubmitReview, type ReviewInput } from '../data/writes';
import { reviewSubmissionErrorKey } from '../errors';
import { PhotoUploadError, saveWithPhotos } from './review-photos';

type Rating = Omit<ReviewInput, 'photos'> & { photos: LocalImage[] };

type Outcomes = { onSaved: () => void; onFailed: (errorKey: TextKey) => void };

/** Saves the form, one attempt at a time. After a success it stays busy: the screen is leaving. */
export function useSaveRating(saleId: string, { onSaved, onFailed }: Outcomes) {
  const submit = useSubmitReview(saleId);
  const [isBusy, setIsBusy] = useState(false);
  const [errorKey, setErrorKey] = useState<TextKey | null>(null);
  const isRunning = useRef(false);

  function fail(error: unknown) {
    const key =
      error instanceof PhotoUploadError
        ? 'reviews.photos.uploadFailed'
        : reviewSubmissionErrorKey(error);
    isRunning.current = false;
    setIsBusy(false);
    setErrorKey(key);
    onFailed(key);
  }

  async function save({ photos, ...rating }: Rating) {
    if (isRunning.current) return;
    isRunning.current = true;
    setIsBusy(true);
    setErrorKey(null);
    await saveWithPhotos(saleId, photos, (rows) =>
      submit.mutateAsync({ ...rating, photos: rows }),
    ).then(onSaved, fail);
  }

  return { save, isBusy, errorKey };
}
