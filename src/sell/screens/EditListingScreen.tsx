import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';

import { useListing } from '@/data/listings/detail';
import type { ListingDetail } from '@/data/listings/listing';
import { useSaveListing, type SavedListing } from '@/data/listings/save';
import { hasLoadFailed } from '@/data/load-state';
import { useAuth } from '@/data/session';
import { useTranslate } from '@/ui/i18n';
import { useGoBack } from '@/ui/navigation';
import { LoadErrorState } from '@/ui/states/LoadErrorState';

import type { ListingContent } from '../form/form-props';
import { DeferredListingForm } from '../form/ListingForm';
import { ListingManagement } from './ListingManagement';
import { saveFailureMessage, uploadingLabel } from './messages';
import { EditListingSkeleton } from './skeletons';
import { photosToEdit, valuesToEdit } from './stored-listing';
import { useSaveStep } from './useSaveStep';

export function EditListingScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { session, isLoading } = useAuth();
  const query = useListing(id);
  const listing = query.data;

  if (listing === null) return <Redirect href={`/listing/${id}`} />;
  if (!listing && hasLoadFailed(query)) {
    return <LoadErrorState onRetry={() => void query.refetch()} retrying={query.isFetching} />;
  }
  if (!listing || isLoading) return <EditListingSkeleton />;
  if (listing.seller_id !== session?.user.id) return <Redirect href={`/listing/${id}`} />;
  return <EditListingForm key={listing.id} listing={listing} />;
}

function EditListingForm({ listing }: { listing: ListingDetail }) {
  const { translate } = useTranslate();
  const router = useRouter();
  const goBack = useGoBack(`/listing/${listing.id}`);
  const { mutateAsync: saveListing } = useSaveListing();
  const step = useSaveStep((error, translate) => translate(saveFailureMessage(error)));
  const [progress, setProgress] = useState({ done: 0, total: 0 });
  const isDraft = listing.status === 'draft' && !step.isPosted;
  const closeDeleted = () => step.close(() => router.dismissTo('/my-listings'));

  // Deleted on another device, or here with the answer lost.
  const closeUnasked = useEffectEvent(closeDeleted);
  useEffect(() => {
    if (listing.status === 'deleted') closeUnasked();
  }, [listing.status]);

  const stored = { listingId: listing.id, originalPhotos: listing.listing_photos };

  function save(content: ListingContent, activate: boolean, navigate: boolean) {
    const total = content.photos.filter((photo) => !photo.storagePath).length;
    const finish = (saved: SavedListing) => {
      if (!navigate) return;
      if (isDraft) step.closeAfterSave(saved);
      else step.close(goBack);
    };
    const attempt = async () => {
      setProgress({ done: 0, total });
      await saveListing({
        ...content,
        ...stored,
        activate,
        onPhotoUploaded: (done) => setProgress({ done, total }),
      });
      finish({ listingId: listing.id, activated: activate });
    };
    return step.save(content, attempt, finish);
  }

  return (
    <DeferredListingForm
      suggestMode="quiet"
      defaultValues={valuesToEdit(listing)}
      initialPhotos={photosToEdit(listing)}
      submitLabel={translate(isDraft ? 'listing.publish' : 'listing.saveChanges')}
      submittingLabel={
        uploadingLabel(progress, translate) ??
        (isDraft ? translate('listing.publishing') : undefined)
      }
      serverError={step.serverError}
      isClosing={step.isClosing}
      onSubmit={(content) => save(content, isDraft, true)}
      onSaveDraft={
        isDraft ? (content, reason) => save(content, false, reason === 'button') : undefined
      }
      onKeepDraft={
        isDraft
          ? (content) => saveListing({ ...content, ...stored }).then(() => listing.id)
          : undefined
      }
      listingId={listing.id}
      footer={<ListingManagement listing={listing} onDeleted={closeDeleted} />}
    />
  );
}
