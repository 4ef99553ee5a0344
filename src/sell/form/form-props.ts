import type { ReactNode } from 'react';

import type { ListingInput, MeetupPlaceInput } from '@/data/listings/form';
import type { LocalImage } from '@/data/media/local-image';

import type { OwnUploads } from '../photos/added-elsewhere';
import type { UploadProgress } from '../uploads/upload-records';
import type { ListingPatch } from './form-state';

type ListingTexts = { input: ListingInput; meetupPlaces: MeetupPlaceInput[] };

/** All that a save writes. */
export type ListingContent = ListingTexts & {
  photos: LocalImage[];
  /** Takes over what is stored by now, except in what was changed here. */
  catchUp: (stored: ListingPatch) => ListingTexts;
  /** Whether the seller has changed nothing since. */
  isLatest: () => boolean;
};

export type DraftReason = 'button' | 'exit';

export type ListingFormProps = {
  defaultValues?: ListingPatch;
  initialPhotos?: LocalImage[];
  ownUploads?: OwnUploads;
  /** With the AI's proposals in the cards, or only its categories in the sheet. */
  suggestMode: 'panel' | 'quiet';
  submitLabel: string;
  submittingLabel?: string;
  showTips?: boolean;
  serverError?: string;
  /** The host is on its way out: nothing more is saved, and nothing is asked. */
  isClosing: boolean;
  onSubmit: (content: ListingContent) => Promise<unknown>;
  /** Answers whether the draft is saved. */
  onSaveDraft?: (content: ListingContent, reason: DraftReason) => Promise<boolean>;
  /** The listing that is edited. */
  listingId?: string;
  onOpenDrafts?: () => void;
  /** Hears the whole list after every change. */
  onPhotosPicked?: (photos: LocalImage[]) => void;
  onDiscard?: () => void;
  photoUploadStatus?: UploadProgress['statuses'];
  footer?: ReactNode;
};
