import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';

import { useHasDrafts, useLastListingDefaults, useListing } from '@/data/listings/detail';
import type { ListingDetail } from '@/data/listings/listing';
import { ListingKeptAsDraftError, useCreateListing } from '@/data/listings/save';
import { hasLoadFailed } from '@/data/load-state';
import { useAuth } from '@/data/session';
import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';

import type { ListingContent } from '../form/form-props';
import { DeferredListingForm } from '../form/ListingForm';
import { useListingUploads } from '../uploads/useListingUploads';
import { publishFailureMessage, uploadingLabel } from './messages';
import { ListingFormSkeleton } from './skeletons';
import { listingToFormValues, photosToCopy } from './stored-listing';
import { useSaveStep } from './useSaveStep';

export function NewListingScreen() {
  const { copyFrom } = useLocalSearchParams<{ copyFrom?: string }>();
  const { session, isLoading } = useAuth();
  const source = useListing(copyFrom);
  // A source that is read again after a failure must not take the form away.
  const [hasWaited, setHasWaited] = useState(!copyFrom);
  if (!hasWaited && (source.data !== undefined || hasLoadFailed(source))) setHasWaited(true);

  if (!isLoading && !session) return <Redirect href="/(auth)/welcome" />;
  if (!session || !hasWaited) return <ListingFormSkeleton />;
  const userId = session.user.id;
  return (
    <NewListingForm
      key={userId}
      copy={source.data?.seller_id === userId ? source.data : undefined}
    />
  );
}

function NewListingForm({ copy }: { copy?: ListingDetail }) {
  const { translate } = useTranslate();
  const router = useRouter();
  const uploads = useListingUploads();
  const { mutateAsync: createListing } = useCreateListing();
  const hasDrafts = useHasDrafts().data;
  const lastDefaults = useLastListingDefaults().data ?? undefined;
  const step = useSaveStep(publishFailureMessage);
  const { progress } = uploads;

  function showKeptDraft(error: unknown) {
    // With photos that only the form has, the form stays.
    if (!(error instanceof ListingKeptAsDraftError) || error.lacksPhotos) throw error;
    showToast({
      tone: 'error',
      title: translate(publishFailureMessage(error.reason)),
      body: translate('listing.errors.keptAsDraft'),
    });
    step.closeAfterSave(false, error.listingId);
  }

  function save(content: ListingContent, activate: boolean, navigate: boolean) {
    const attempt = () =>
      createListing({ ...content, uploads, activate }).then(({ listingId, activated }) => {
        if (!activated) showToast({ tone: 'success', title: translate('listing.draftSaved') });
        if (navigate) step.closeAfterSave(activated, listingId);
      }, showKeptDraft);
    return uploads.during(() => step.save(content.photos, attempt));
  }

  return (
    <DeferredListingForm
      suggestMode="panel"
      showTips
      defaultValues={copy ? listingToFormValues(copy) : lastDefaults}
      initialPhotos={copy && photosToCopy(copy)}
      submitLabel={translate('listing.publish')}
      submittingLabel={
        (progress.active && uploadingLabel(progress, translate)) || translate('listing.publishing')
      }
      serverError={step.serverError}
      isClosing={step.isClosing}
      photoUploadStatus={progress.statuses}
      onPhotosPicked={uploads.enqueue}
      onDiscard={uploads.discard}
      onSubmit={(content) => save(content, true, true)}
      onSaveDraft={(content, reason) => save(content, false, reason === 'button')}
      onOpenDrafts={hasDrafts ? () => router.push('/drafts') : undefined}
    />
  );
}
