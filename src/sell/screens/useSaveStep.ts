import { useRouter } from 'expo-router';
import { useIsFocused } from 'expo-router/react-navigation';
import { useEffect, useRef, useState } from 'react';

import { withImagesKept } from '@/data/media/image-uri';
import type { LocalImage } from '@/data/media/local-image';
import { useTranslate, type TextKey, type Translate } from '@/ui/i18n';
import { choose } from '@/ui/overlays/dialogs';

import { useWhenGone } from '../useWhenGone';

const draftLandingPath = (isPublished: boolean, listingId: string) =>
  isPublished ? (`/listing/${listingId}` as const) : '/drafts';

/** A reload would end the save, also after the form was left. */
function warnBeforeUnload() {
  if (process.env.EXPO_OS !== 'web') return () => {};
  const warn = (event: Event) => event.preventDefault();
  window.addEventListener('beforeunload', warn);
  return () => window.removeEventListener('beforeunload', warn);
}

/** It can't be dismissed by accident: the seller's work goes with the answer. */
const askToTryAgain = async (failure: TextKey, translate: Translate) =>
  (await choose({
    title: translate(failure),
    message: translate('listing.exit.discardMessage'),
    confirmLabel: translate('common.retry'),
    altLabel: translate('listing.exit.discard'),
    icon: 'alert-circle-outline',
  })) === 'confirm';

/** What the two screens with the form share: a save that outlives them, its failure, and the way out. */
export function useSaveStep(failureKey: (error: unknown) => TextKey) {
  const { translate } = useTranslate();
  const router = useRouter();
  const isFocused = useIsFocused();
  const [failure, setFailure] = useState<TextKey>();
  const [exit, setExit] = useState<{ go: () => void }>();
  const hasExited = useRef(false);
  const isGone = useRef(false);
  useWhenGone(() => (isGone.current = true));

  // Drawn first, so that the form has stopped guarding; and not from under another screen.
  useEffect(() => {
    if (!exit || !isFocused || hasExited.current) return;
    hasExited.current = true;
    exit.go();
  }, [exit, isFocused]);

  const close = (go: () => void) => setExit({ go });

  async function tryUntilAnswered(attempt: () => Promise<void>) {
    while (true) {
      const key = await attempt().then(() => undefined, failureKey);
      if (!key) return true;
      setFailure(key);
      if (!isGone.current || !(await askToTryAgain(key, translate))) return false;
    }
  }

  return {
    serverError: failure && translate(failure),
    isClosing: exit !== undefined,
    close,
    closeAfterSave: (isPublished: boolean, listingId: string) =>
      // Whoever came from the drafts returns to that list instead of getting a second.
      close(() =>
        router[isPublished ? 'replace' : 'dismissTo'](draftLandingPath(isPublished, listingId)),
      ),
    /** Answers whether it was saved. */
    save(photos: LocalImage[], attempt: () => Promise<void>) {
      setFailure(undefined);
      const uris = photos.map(({ uri }) => uri);
      return withImagesKept(uris, () => tryUntilAnswered(attempt)).finally(warnBeforeUnload());
    },
  };
}
