import { publicPhotoUrl } from '@/data/backend';
import type { ListingPhotoRow } from '@/data/listings/listing';
import { DeferredImageViewer } from '@/image-viewer/DeferredImageViewer';

type GalleryViewerProps = {
  photos: ListingPhotoRow[];
  /** Stands in the watermark of saved copies. */
  sellerNickname: string;
  openIndex: number | null;
  onClose: () => void;
};

/** A listing's photos over the whole screen. */
export function GalleryViewer({ photos, sellerNickname, openIndex, onClose }: GalleryViewerProps) {
  const images = photos.map(({ id, storage_path: path, width, height }) => ({
    id,
    uri: publicPhotoUrl(path),
    width: width ?? undefined,
    height: height ?? undefined,
    filename: `brivola-listing-${id}.jpg`,
    watermark: { label: sellerNickname },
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
