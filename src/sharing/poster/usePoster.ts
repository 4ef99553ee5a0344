import { useEffect, useEffectEvent, useState } from 'react';

import { releaseImageUri } from '@/data/media/image-uri';
import { hapticError, hapticSuccess } from '@/ui/device';

import { createPoster } from './create-poster';
import type { PosterModel } from './poster-model';

/** The file of the card. It is drawn anew when what it shows changes, and stays until then. */
export function usePoster(model: PosterModel) {
  const [uri, setUri] = useState<string | null>(null);
  const [attempt, setAttempt] = useState(0);
  const [failedRun, setFailedRun] = useState<string | null>(null);
  const run = JSON.stringify([model, attempt]);

  const create = useEffectEvent(() => createPoster(model));
  useEffect(() => {
    let isWanted = true;
    create().then(
      (file) => {
        if (!isWanted) return releaseImageUri(file.uri);
        setUri(file.uri);
        setFailedRun(null);
        hapticSuccess();
      },
      () => {
        if (!isWanted) return;
        setUri(null);
        setFailedRun(run);
        hapticError();
      },
    );
    return () => {
      isWanted = false;
    };
  }, [run]);

  useEffect(() => (uri ? () => releaseImageUri(uri) : undefined), [uri]);

  return { uri, hasFailed: failedRun === run, retry: () => setAttempt(attempt + 1) };
}
