import { useRouter } from 'expo-router';
import { useState } from 'react';

import { bySortOrder, firstBySortOrder, profileName } from '@/data/format';
import type { CompleteListing } from '@/data/listings/listing';
import { formatCityLabel } from '@/data/location/city-names';
import { useUserId } from '@/data/session';
import { DeferredReportSheet } from '@/moderation/DeferredReportSheet';
import { DeferredShareSheet } from '@/sharing/DeferredShareSheet';
import type { ShareSubject } from '@/sharing/share-subject';
import { useIsDesktop } from '@/ui/device';

import { ActionBar } from './actions/ActionBar';
import { useListingOffer } from './actions/useListingOffer';
import { DetailLayout } from './DetailLayout';
import { DetailGallery } from './gallery/DetailGallery';
import { GalleryViewer } from './gallery/GalleryViewer';
import { useLostPhotos } from './gallery/useLostPhotos';
import { SimilarGrid } from './similar/SimilarGrid';
import type { Surroundings } from './useSurroundings';

const shareSubject = (listing: CompleteListing): ShareSubject => ({
  kind: 'listing',
  id: listing.id,
  title: listing.title,
  priceMxn: listing.price_mxn,
  poster: {
    originalPriceMxn: listing.original_price_mxn,
    condition: listing.condition,
    status: listing.status,
    createdAt: listing.created_at,
    photoPath: firstBySortOrder(listing.listing_photos)?.storage_path ?? null,
    avatarPath: listing.profiles?.avatar_url ?? null,
    cityLabel: formatCityLabel(listing.cities),
    sellerName: profileName(listing.profiles),
  },
});

type ListingPageProps = {
  listing: CompleteListing;
  surroundings: Surroundings;
  isSharing: boolean;
  onShareClose: () => void;
};

/** A listing that has arrived: its blocks over the similar ones, its actions and its sheets. */
export function ListingPage({ listing, surroundings, isSharing, onShareClose }: ListingPageProps) {
  const router = useRouter();
  const isDesktop = useIsDesktop();
  const viewerId = useUserId();
  const [isReporting, setIsReporting] = useState(false);
  // Kept above the list, which is built anew when a turned window changes its columns.
  const [selectedPhoto, setSelectedPhoto] = useState(0);
  const [openPhoto, setOpenPhoto] = useState<number | null>(null);

  const photos = [...listing.listing_photos].sort(bySortOrder);
  const report = () => (viewerId ? setIsReporting(true) : router.push('/(auth)/welcome'));
  const onReport = listing.seller_id === viewerId ? undefined : report;
  const offer = useListingOffer(listing);
  const onLost = useLostPhotos(listing.id);
  const actions = <ActionBar listing={listing} {...surroundings.dealings} onOffer={offer.open} />;

  return (
    <>
      {/* Floats at the bottom, but comes first: after the endless list, keys would never reach it. */}
      {!isDesktop && actions}
      <SimilarGrid
        feed={surroundings.similar}
        header={
          <DetailLayout
            listing={listing}
            seller={surroundings.seller}
            gallery={
              <DetailGallery
                photos={photos}
                selectedIndex={selectedPhoto}
                onSelect={setSelectedPhoto}
                onOpen={setOpenPhoto}
                onLost={onLost}
              />
            }
            actions={actions}
            onReport={onReport}
          />
        }
      />
      <GalleryViewer
        photos={photos}
        sellerNickname={profileName(listing.profiles)}
        openIndex={openPhoto}
        onClose={() => setOpenPhoto(null)}
        onLost={onLost}
      />
      {offer.sheet}
      <DeferredShareSheet
        visible={isSharing}
        subject={shareSubject(listing)}
        onClose={onShareClose}
        onReport={onReport}
      />
      <DeferredReportSheet
        visible={isReporting}
        targetType="listing"
        targetId={listing.id}
        onClose={() => setIsReporting(false)}
      />
    </>
  );
}
