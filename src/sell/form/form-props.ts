import type { ReactNode } from 'react';

import type { ListingInput, MeetupPlaceInput } from '@/data/listings/form';
import type { LocalImage } from '@/data/media/local-image';

import type { OwnUploads } from '../photos/added-elsewhere';
import type { UploadProgress } from '../uploads/upload-records';
import type { ListingPatch } from './form-state';

/** All that a save writes. */
export type ListingContent = {
  input: ListingInput;
  meetupPlaces: MeetupPlaceInput[];
  photos: LocalImage[];
  /** Whether the form still says the same. */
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
  /** Saves the form as a draft while it stays open, and answers that draft's id. */
  onKeepDraft?: (content: ListingContent) => Promise<string>;
  /** The listing that is edited. */
  listingId?: string;
  onOpenDrafts?: () => void;
  /** Hears the whole list after every change. */
  onPhotosPicked?: (photos: LocalImage[]) => void;
  onDiscard?: () => void;
  photoUploadStatus?: UploadProgress['statuses'];
  footer?: ReactNode;
};
