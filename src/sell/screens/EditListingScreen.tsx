import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';

import { fetchListing, useListing } from '@/data/listings/detail';
import type { ListingDetail } from '@/data/listings/listing';
import { useSaveListing, type SavedListing } from '@/data/listings/save';
import { hasLoadFailed } from '@/data/load-state';
import type { LocalImage } from '@/data/media/local-image';
import { useAuth } from '@/data/session';
import { useTranslate } from '@/ui/i18n';
import { useGoBack } from '@/ui/navigation';
import { LoadErrorState } from '@/ui/states/LoadErrorState';

import type { ListingContent } from '../form/form-props';
import { DeferredListingForm } from '../form/ListingForm';
import { photosToSave } from '../photos/added-elsewhere';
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
  const userId = session?.user.id;
  const [opened, setOpened] = useState<ListingDetail>();
  if (listing && listing !== opened && listing.seller_id === userId) setOpened(listing);

  // No later reading takes away what is being typed, only another person does.
  if (opened?.id === id && (!userId || userId === opened.seller_id)) {
    return <EditListingForm key={id} listing={opened} />;
  }
  if (listing === undefined && hasLoadFailed(query)) {
    return <LoadErrorState onRetry={() => void query.refetch()} retrying={query.isFetching} />;
  }
  if (listing === undefined || isLoading) return <EditListingSkeleton />;
  return <Redirect href={`/listing/${id}`} />;
}

function EditListingForm({ listing }: { listing: ListingDetail }) {
  const { translate } = useTranslate();
  const router = useRouter();
  const goBack = useGoBack(`/listing/${listing.id}`);
  const { mutateAsync: saveListing } = useSaveListing();
  const step = useSaveStep((error, translate) => translate(saveFailureMessage(error)));
  const [progress, setProgress] = useState({ done: 0, total: 0 });
  // Filled in place, as the next save may be waiting for the one that fills it.
  const [ownUploads] = useState(() => new Map<string | undefined, string>());
  const isDraft = listing.status === 'draft' && !step.isPosted;
  const closeDeleted = () => step.close(() => router.dismissTo('/my-listings'));

  // Deleted on another device, or here with the answer lost.
  const closeUnasked = useEffectEvent(closeDeleted);
  useEffect(() => {
    if (listing.status === 'deleted') closeUnasked();
  }, [listing.status]);

  /** A save replaces all photos, also those that have been stored since they were read. */
  async function matchStored(photos: LocalImage[]) {
    // When this fails, the save tells why.
    const latest = await fetchListing(listing.id).catch(() => null);
    if (!latest) return photos;
    const stored = { before: photosToEdit(listing), now: photosToEdit(latest), ownUploads };
    return photosToSave(photos, stored);
  }

  async function store(content: ListingContent, activate: boolean) {
    const photos = await matchStored(content.photos);
    const total = photos.filter((photo) => !photo.storagePath).length;
    setProgress({ done: 0, total });
    await saveListing({
      ...content,
      photos,
      listingId: listing.id,
      originalPhotos: listing.listing_photos,
      activate,
      onPhotoUploaded(done, path, uri) {
        setProgress({ done, total });
        ownUploads.set(path, uri);
      },
    });
  }

  function save(content: ListingContent, activate: boolean, navigate: boolean) {
    const finish = (saved: SavedListing) => {
      if (!navigate) return;
      if (isDraft) step.closeAfterSave(saved);
      else step.close(goBack);
    };
    const attempt = async () => {
      await store(content, activate);
      finish({ listingId: listing.id, activated: activate });
    };
    return step.save(content, attempt, finish);
  }

  return (
    <DeferredListingForm
      suggestMode="quiet"
      defaultValues={valuesToEdit(listing)}
      initialPhotos={photosToEdit(listing)}
      ownUploads={ownUploads}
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
      onKeepDraft={isDraft ? (content) => store(content, false).then(() => listing.id) : undefined}
      listingId={listing.id}
      footer={<ListingManagement listing={listing} onDeleted={closeDeleted} />}
    />
  );
}
