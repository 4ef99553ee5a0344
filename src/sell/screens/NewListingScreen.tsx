import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';

import { useHasDrafts, useLastListingDefaults, useListing } from '@/data/listings/detail';
import type { ListingDetail } from '@/data/listings/listing';
import { ListingKeptAsDraftError, useCreateListing, type SavedListing } from '@/data/listings/save';
import { hasLoadFailed } from '@/data/load-state';
import { useAuth } from '@/data/session';
import { useTranslate, type Translate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';

import type { ListingContent } from '../form/form-props';
import { DeferredListingForm } from '../form/ListingForm';
import { useListingUploads } from '../uploads/useListingUploads';
import { publishFailureMessage, uploadingLabel } from './messages';
import { ListingFormSkeleton } from './skeletons';
import { listingToFormValues, photosToCopy } from './stored-listing';
import { useSaveStep } from './useSaveStep';

function describeFailure(error: unknown, translate: Translate) {
  const text = translate(publishFailureMessage(error));
  const isKept = error instanceof ListingKeptAsDraftError;
  return isKept ? `${text} ${translate('listing.draftSaved')}` : text;
}

export function NewListingScreen() {
  const { copyFrom } = useLocalSearchParams<{ copyFrom?: string }>();
  const { session, isLoading } = useAuth();
  const source = useListing(copyFrom);
  // A source that is read again after a failure must not take the form away.
  const [hasWaited, setHasWaited] = useState(!copyFrom);
  if (!hasWaited && (source.data !== undefined || hasLoadFailed(source))) setHasWaited(true);

  // What is being typed outlasts its session; only another person's takes it away.
  const [userId, setUserId] = useState<string>();
  if (session && session.user.id !== userId) setUserId(session.user.id);

  if (!isLoading && !session && !userId) return <Redirect href="/(auth)/welcome" />;
  if (!userId || !hasWaited) return <ListingFormSkeleton />;
  return (
    <NewListingForm
      key={userId}
      source={source.data?.seller_id === userId ? source.data : undefined}
    />
  );
}

function NewListingForm({ source }: { source?: ListingDetail }) {
  // As it was first read: nothing that becomes of the other listing, or of the session, empties the form.
  const [copy, setCopy] = useState(source);
  if (source && !copy) setCopy(source);
  const { translate } = useTranslate();
  const router = useRouter();
  const uploads = useListingUploads();
  const { mutateAsync: createListing } = useCreateListing();
  const hasDrafts = useHasDrafts().data;
  const lastDefaults = useLastListingDefaults().data ?? undefined;
  const { copyFrom } = useLocalSearchParams<{ copyFrom?: string }>();
  const step = useSaveStep({ pathname: '/listing/new', params: { copyFrom } }, describeFailure);
  const { progress } = uploads;

  function showKeptDraft(error: unknown) {
    // With photos that only the form has, the form stays.
    if (!(error instanceof ListingKeptAsDraftError) || error.lacksPhotos) throw error;
    showToast({
      tone: 'error',
      title: translate(publishFailureMessage(error.reason)),
      body: translate('listing.errors.keptAsDraft'),
    });
    step.closeAfterSave({ listingId: error.listingId, activated: false });
  }

  function save(content: ListingContent, activate: boolean, navigate: boolean) {
    const finish = (saved: SavedListing) => {
      if (!saved.activated) {
        showToast({ tone: 'success', title: translate('listing.draftSaved') });
      }
      if (navigate) step.closeAfterSave(saved);
    };
    const attempt = () =>
      createListing({ ...content, uploads, activate }).then(finish, showKeptDraft);
    return uploads.during(() => step.save(content, attempt, finish));
  }

  return (
    <DeferredListingForm
      suggestMode="panel"
      showTips
      defaultValues={copy ? listingToFormValues(copy) : lastDefaults}
      initialPhotos={copy && photosToCopy(copy)}
      submitLabel={translate(step.isPosted ? 'listing.saveChanges' : 'listing.publish')}
      submittingLabel={
        (progress.active && uploadingLabel(progress, translate)) ||
        (step.isPosted ? undefined : translate('listing.publishing'))
      }
      serverError={step.serverError}
      isClosing={step.isClosing}
      photoUploadStatus={progress.statuses}
      onPhotosPicked={uploads.enqueue}
      onDiscard={uploads.discard}
      onSubmit={(content) => save(content, true, true)}
      onSaveDraft={
        step.isPosted ? undefined : (content, reason) => save(content, false, reason === 'button')
      }
      onOpenDrafts={hasDrafts ? () => router.push('/drafts') : undefined}
    />
  );
}
