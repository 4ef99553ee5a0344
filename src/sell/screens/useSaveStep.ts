import { useRouter, type Href } from 'expo-router';
import { useIsFocused } from 'expo-router/react-navigation';
import { useEffect, useRef, useState } from 'react';

import { logInAbove } from '@/auth/close-auth';
import { supabase } from '@/data/backend';
import { matchErrorCode } from '@/data/backend/error-codes';
import { readStoredSession } from '@/data/backend/keep-members';
import {
  ListingKeptAsDraftError,
  UnansweredSaveError,
  type SavedListing,
} from '@/data/listings/save';
import { withImagesKept } from '@/data/media/image-uri';
import { useUserId } from '@/data/session';
import { signOutIfEnded, whenSignedIn } from '@/data/session/useEndedSession';
import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { useTranslate, type Translate } from '@/ui/i18n';
import { choose } from '@/ui/overlays/dialogs';
import { showToast } from '@/ui/overlays/toasts';
import { warnBeforeUnload } from '@/ui/warn-before-unload';

import type { ListingContent } from '../form/form-props';
import { useWhenGone } from '../useWhenGone';

type Save = () => Promise<unknown>;
type Finish = (saved: SavedListing) => void;

const draftLandingPath = (isPublished: boolean, listingId: string) =>
  isPublished ? (`/listing/${listingId}` as const) : '/drafts';

const presentUserId = async () => (await readStoredSession(supabase.auth))?.user.id;

function logInAgain() {
  logInAbove('/my-listings');
  return whenSignedIn();
}

/** The seller's work goes with the answer: back and Escape are none, and it asks again. */
async function askToTryAgain(title: string, isKept: boolean, translate: Translate) {
  while (true) {
    const answer = await choose({
      title,
      message: isKept ? undefined : translate('listing.exit.discardMessage'),
      confirmLabel: translate('common.retry'),
      altLabel: translate('listing.exit.discard'),
      icon: 'alert-circle-outline',
    });
    if (answer !== 'cancel') return answer === 'confirm';
  }
}

/** What the two screens with the form share: a save that outlives them, its failure, and the way out. */
export function useSaveStep(
  page: Href,
  describe: (error: unknown, translate: Translate) => string,
) {
  const { translate } = useTranslate();
  const router = useRouter();
  const isFocused = useIsFocused();
  const isSignedOut = useIsSignedOut();
  const sellerId = useUserId();
  const [failure, setFailure] = useState<unknown>();
  const [isPosted, setIsPosted] = useState(false);
  const [exit, setExit] = useState<{ go: () => void }>();
  const hasExited = useRef(false);
  const isSaved = useRef(false);
  const isSaving = useRef(false);
  const isGone = useRef(false);
  useWhenGone(() => (isGone.current = true));

  // Drawn first, so that the form has stopped guarding; and not from under another screen.
  useEffect(() => {
    if (!exit || !isFocused || hasExited.current) return;
    hasExited.current = true;
    exit.go();
  }, [exit, isFocused]);

  const close = (go: () => void) => setExit({ go });

  function fail(error: unknown) {
    setFailure(error);
    if (matchErrorCode(error, { listing_is_not_draft: true })) setIsPosted(true);
  }

  /** For a save whose failure has been read already, though only its answer was lost. */
  function correct(saved: SavedListing | null, { isLatest }: ListingContent, finish: Finish) {
    if (!saved || isSaving.current || isSaved.current) return;
    if (isGone.current) {
      showToast({
        title: translate(saved.activated ? 'listing.savedAfterAll' : 'listing.draftSaved'),
      });
    } else if (isLatest()) finish(saved);
    else fail(saved.activated ? new Error('listing_is_not_draft') : undefined);
  }

  async function tryUntilAnswered(content: ListingContent, save: Save, finish: Finish) {
    while (true) {
      try {
        await save();
        return true;
      } catch (error) {
        const outcome = error instanceof UnansweredSaveError ? error.outcome : undefined;
        fail(error);
        // Perhaps the session was ended on another device: then no photo is taken any more.
        const isAsked = signOutIfEnded().catch(() => undefined);
        if (!isGone.current) {
          void outcome?.then((saved) => correct(saved, content, finish));
          return false;
        }
        if (await outcome) return true;
        await isAsked;
        const presentId = await presentUserId();
        // Whoever has come next is neither asked nor saves it.
        if (presentId && presentId !== sellerId) return false;
        const title = presentId ? describe(error, translate) : translate('auth.loginToContinue');
        const isKept = error instanceof ListingKeptAsDraftError;
        if (!(await askToTryAgain(title, isKept, translate))) return false;
        // While the question stood, somebody else may have logged in.
        if (((await presentUserId()) ?? (await logInAgain())) !== sellerId) return false;
      }
    }
  }

  const failureText = isSignedOut
    ? translate('auth.loginToContinue')
    : describe(failure, translate);

  return {
    serverError: failure === undefined ? undefined : failureText,
    /** The listing has turned out to be live. */
    isPosted,
    isClosing: exit !== undefined,
    close,
    closeAfterSave: ({ listingId, activated }: SavedListing) =>
      // Whoever came from the drafts returns to that list instead of getting a second.
      close(() =>
        router[activated ? 'replace' : 'dismissTo'](draftLandingPath(activated, listingId)),
      ),
    /** Answers whether it was saved. `finish` follows a success that is learnt of only later. */
    async save(content: ListingContent, save: Save, finish: Finish) {
      setFailure(undefined);
      if (isSignedOut) {
        showToast({ title: translate('auth.loginToContinue') });
        logInAbove(page);
        return false;
      }
      isSaving.current = true;
      // A reload would end the save, also after the form was left.
      const stopWarning = warnBeforeUnload();
      const uris = content.photos.map(({ uri }) => uri);
      return withImagesKept(uris, () => tryUntilAnswered(content, save, finish))
        .then((saved) => (isSaved.current = saved))
        .finally(() => {
          isSaving.current = false;
          stopWarning();
        });
    },
  };
}
