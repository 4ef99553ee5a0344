import { useState } from 'react';

import type { TextKey } from '@/ui/i18n';
import { useOneAtATime } from '@/ui/useOneAtATime';

import type { ViewerImage } from '../viewer-image';
import { ImageActionError } from './image-action-error';
import { saveImage, shareImage } from './save-image';

export type ImageAction = 'save' | 'share';

type Outcome = { textKey: TextKey; failed: boolean };

const REFUSALS = {
  permission_denied: 'imageViewer.permissionDenied',
  permission_blocked: 'imageViewer.permissionBlocked',
  share_unavailable: 'imageViewer.shareUnavailable',
} as const;

function actionFailureMessage(action: ImageAction, error: unknown): TextKey {
  const code = error instanceof ImageActionError ? error.code : 'download_failed';
  return code === 'download_failed' ? `imageViewer.${action}Failed` : REFUSALS[code];
}

/** An address that has expired is renewed once. */
async function perform(action: ImageAction, image: ViewerImage) {
  const act = action === 'save' ? saveImage : shareImage;
  try {
    await act(image);
  } catch (error) {
    const isDownload = error instanceof ImageActionError && error.code === 'download_failed';
    const uri = isDownload ? await image.refreshUri?.() : null;
    if (!uri) throw error;
    await act({ ...image, uri });
  }
}

/** Saves or shares, one at a time. `report` hears null when an action starts, then what to tell. */
export function useImageAction(report: (outcome: Outcome | null) => void) {
  const [busyAction, setBusyAction] = useState<ImageAction | null>(null);
  const oneAtATime = useOneAtATime();

  function run(action: ImageAction, image: ViewerImage) {
    setBusyAction(action);
    report(null);
    return perform(action, image)
      .then(
        () => action === 'save' && report({ textKey: 'imageViewer.saved', failed: false }),
        (error: unknown) => report({ textKey: actionFailureMessage(action, error), failed: true }),
      )
      .finally(() => setBusyAction(null));
  }

  const runImageAction = (action: ImageAction, image: ViewerImage) =>
    oneAtATime(() => run(action, image));

  return { busyAction, runImageAction };
}
