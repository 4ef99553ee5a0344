import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Keyboard } from 'react-native';

import { toListingDraftInput, toListingInput, toMeetupPlaceInputs } from '@/data/listings/form';
import type { LocalImage } from '@/data/media/local-image';
import { usePicking } from '@/data/media/usePicking';
import { announce } from '@/ui/announce';
import { hapticError } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useExitGuard } from '@/ui/overlays/useExitGuard';

import { withChangesElsewhere, type OwnUploads } from '../photos/added-elsewhere';
import { askToLeave } from './ask-to-leave';
import { useFormReading, useListingForm } from './form-context';
import type { DraftReason, ListingContent, ListingFormProps } from './form-props';
import type { PendingAction } from './ListingActionRow';
import {
  outstandingSections,
  sectionCompleteness,
  sectionLabelKey,
  type ListingSection,
} from './sections';

const NO_PHOTOS: LocalImage[] = [];
const NO_UPLOADS: OwnUploads = new Map();

/** A photo that a save has stored is the same one, though the form still shows its own copy. */
const namesOf = (photos: LocalImage[]) =>
  photos.map(({ storagePath, uri }) => storagePath ?? uri).join('\n');

/** The photo list, publishing, saving a draft and leaving. */
export function useListingFormRuntime(
  host: ListingFormProps,
  jumpTo: (section: ListingSection) => void,
) {
  const { initialPhotos = NO_PHOTOS, ownUploads = NO_UPLOADS } = host;
  const { isClosing, onSubmit, onSaveDraft, onDiscard } = host;
  const { translate } = useTranslate();
  const form = useListingForm();
  // Until the seller touches them the photos follow the host's, which may have come from the cache.
  const [ownPhotos, setOwnPhotos] = useState<LocalImage[]>();
  const [readLast, setReadLast] = useState(initialPhotos);
  const [isPhotoMissing, setIsPhotoMissing] = useState(false);
  const [submitAttempted, setSubmitAttempted] = useState(false);
  const [pending, setPending] = useState<PendingAction>();
  const isRunning = useRef(false);

  // An edit that is undone may bring back a photo that another device has taken out: its file is gone.
  const isLost = ({ storagePath }: LocalImage) =>
    storagePath && !initialPhotos.some((photo) => photo.storagePath === storagePath);
  if (namesOf(readLast) !== namesOf(initialPhotos)) {
    setReadLast(initialPhotos);
    const stored = { before: readLast, now: initialPhotos, ownUploads };
    setOwnPhotos(ownPhotos && withChangesElsewhere(ownPhotos, stored));
  } else if (ownPhotos?.some(isLost)) setOwnPhotos(ownPhotos.filter((photo) => !isLost(photo)));

  const photos = ownPhotos ?? initialPhotos;
  const chosenLast = useRef<LocalImage[]>(undefined);
  const hasPhotos = photos.length > 0;
  const hasChangedValues = useFormReading((state) => state.hasChanges());
  const hasChanges = hasChangedValues || namesOf(photos) !== namesOf(initialPhotos);

  const tellHost = useEffectEvent(() => host.onPhotosPicked?.(photos));
  useEffect(() => tellHost(), [photos]);

  function changePhotos(changed: LocalImage[]) {
    chosenLast.current = changed;
    setOwnPhotos(changed);
    if (changed.length > 0) setIsPhotoMissing(false);
  }

  function nameMissing(sections: ListingSection[]) {
    hapticError();
    const names = sections.map((section) => translate(sectionLabelKey(section))).join(', ');
    announce(translate('listing.progress.announce', { count: sections.length, names }));
    if (sections[0]) jumpTo(sections[0]);
  }

  function contentAs(toInput: typeof toListingInput): ListingContent {
    const [editCount, chosen] = [form.editCount(), chosenLast.current];
    function texts() {
      const values = form.values();
      return { input: toInput(values), meetupPlaces: toMeetupPlaceInputs(values) };
    }
    return {
      ...texts(),
      photos,
      catchUp(stored) {
        form.catchUp(stored);
        return texts();
      },
      isLatest: () => form.editCount() === editCount && chosenLast.current === chosen,
    };
  }

  const picking = usePicking(async (purpose: 'submit' | DraftReason) => {
    if (isClosing) return false;
    setIsPhotoMissing(!hasPhotos);
    if (!hasPhotos) return nameMissing(['photos']);
    if (purpose === 'submit') return onSubmit(contentAs(toListingInput));
    return onSaveDraft?.(contentAs(toListingDraftInput), purpose);
  });
  const willHavePhotos = hasPhotos || picking.isPicking;

  async function run(purpose: 'submit' | DraftReason) {
    if (isRunning.current) return false;
    isRunning.current = true;
    Keyboard.dismiss();
    setPending(purpose === 'submit' ? 'submit' : 'draft');
    const outcome = await picking.save(purpose).finally(() => {
      isRunning.current = false;
      setPending(undefined);
    });
    if (outcome === 'failed') jumpTo('photos');
    return outcome === true;
  }

  async function publish() {
    setIsPhotoMissing(!willHavePhotos);
    const isValid = await form.validate();
    if (isValid && willHavePhotos) return void run('submit');
    setSubmitAttempted(true);
    const completeness = sectionCompleteness(form.values(), willHavePhotos);
    nameMissing(isValid ? ['photos'] : outstandingSections(form.fieldsInError(), completeness));
  }

  // A photo that is on its way is a change as well, and a save that waits for it hasn't begun.
  const isUnsaved = picking.isPicking || (hasChanges && !pending);
  useExitGuard(isUnsaved && !isClosing, async () => {
    picking.withdraw();
    const answer = await askToLeave(willHavePhotos && onSaveDraft !== undefined, translate);
    if (answer === 'save') return () => run('exit');
    if (answer === 'discard') onDiscard?.();
    return answer === 'discard';
  });

  return {
    picking,
    photos,
    photosError: isPhotoMissing ? translate('listing.errors.photosRequired') : undefined,
    hasChanges,
    submitAttempted,
    pending,
    changePhotos,
    publish,
    saveDraft: () => void run('button'),
  };
}
