import { publicPhotoUrl } from '@/data/backend';
import type { ListingPhotoRow } from '@/data/listings/listing';
import { DeferredImageViewer } from '@/image-viewer/DeferredImageViewer';

type GalleryViewerProps = {
  photos: ListingPhotoRow[];
  /** Stands in the watermark of saved copies. */
  sellerNickname: string;
  openIndex: number | null;
  onClose: () => void;
  onLost: (path: string) => void;
};

/** A listing's photos over the whole screen. */
export function GalleryViewer({
  photos,
  sellerNickname,
  openIndex,
  onClose,
  onLost,
}: GalleryViewerProps) {
  const images = photos.map(({ id, storage_path: path, width, height }) => ({
    // Each save gives the rows new ids.
    id: path,
    uri: publicPhotoUrl(path),
    width: width ?? undefined,
    height: height ?? undefined,
    filename: `brivola-listing-${id}.jpg`,
    watermark: { label: sellerNickname },
    onLost: () => onLost(path),
  }));
  return (
    <DeferredImageViewer
      visible={openIndex !== null}
      images={images}
      initialIndex={openIndex ?? 0}
      onClose={onClose}
    />
  );
}
