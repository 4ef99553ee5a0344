import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';

import { fetchListing, useListing } from '@/data/listings/detail';
import type { ListingDetail } from '@/data/listings/listing';
import { useSaveListing, type SavedListing } from '@/data/listings/save';
import { hasLoadFailed } from '@/data/load-state';
import { useAuth } from '@/data/session';
import { useTranslate } from '@/ui/i18n';
import { useGoBack } from '@/ui/navigation';
import { LoadErrorState } from '@/ui/states/LoadErrorState';

import type { ListingContent } from '../form/form-props';
import { DeferredListingForm } from '../form/ListingForm';
import { withChangesElsewhere, withStoredUploads } from '../photos/added-elsewhere';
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
  const step = useSaveStep(`/listing/${listing.id}/edit`, (error, translate) =>
    translate(saveFailureMessage(error)),
  );
  const [progress, setProgress] = useState({ done: 0, total: 0 });
  const [ownUploads] = useState(() => new Map<string | undefined, string>());
  const isDraft = listing.status === 'draft' && !step.isPosted;
  const closeDeleted = () => step.close(() => router.dismissTo('/my-listings'));

  // Deleted on another device, or here with the answer lost.
  const closeUnasked = useEffectEvent(closeDeleted);
  useEffect(() => {
    if (listing.status === 'deleted') closeUnasked();
  }, [listing.status]);

  const read = () => fetchListing(listing.id);
  // Tried twice: a save that fails here has uploaded its photos for nothing.
  const readLatest = async () => (await read().catch(read)) ?? listing;

  async function store(content: ListingContent, activate: boolean) {
    const stored = ownUploads.size > 0 ? photosToEdit(await readLatest()) : [];
    const photos = withStoredUploads(content.photos, stored, ownUploads);
    const total = photos.filter((photo) => !photo.storagePath).length;
    setProgress({ done: 0, total });
    await saveListing({
      listingId: listing.id,
      photos,
      originalPhotos: listing.listing_photos,
      activate,
      // A save replaces the whole listing, also what another device has saved since it was read.
      async complete(uploaded) {
        const latest = await readLatest();
        const [before, now] = [photosToEdit(listing), photosToEdit(latest)];
        return {
          ...content.catchUp(valuesToEdit(latest)),
          photos: withChangesElsewhere(uploaded, { before, now, ownUploads }),
        };
      },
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
      listingId={listing.id}
      footer={<ListingManagement listing={listing} onDeleted={closeDeleted} />}
    />
  );
}
