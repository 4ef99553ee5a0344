import type { Condition, ListingStatus } from '@/data/listings/listing';

/** What the share card needs beyond the listing's title and price. */
export type PosterDetails = {
  originalPriceMxn: number | null;
  condition: Condition | null;
  status: ListingStatus;
  createdAt: string;
  /** Paths in storage. */
  photoPath: string | null;
  avatarPath: string | null;
  cityLabel: string | null;
  sellerName: string;
};

export type ShareSubject =
  | { kind: 'listing'; id: string; title: string; priceMxn: number; poster?: PosterDetails }
  | { kind: 'profile'; id: string; name: string };

export type ShareSheetProps = {
  visible: boolean;
  onClose: () => void;
  /** The sheet needs none on its way out. */
  subject: ShareSubject | null;
  /** Adds "Report" to the actions. */
  onReport?: () => void;
};
