/** A photo on the device, or one that is already stored, handed around in the same shape. */
export type LocalImage = {
  uri: string;
  /** Pixels; 0 when a stored photo's size isn't known. */
  width: number;
  height: number;
  /** The app itself encoded this file, in this format. */
  encoded?: { format: 'jpeg' | 'png' };
  /** The photo's row, when it is stored already. */
  remoteId?: string;
  storagePath?: string;
};

export const MAX_LISTING_PHOTOS = 6;
export const MAX_REVIEW_PHOTOS = 6;
export const MAX_CHAT_IMAGES = 6;
/** Width to height of the picture behind a profile. */
export const PROFILE_BACKGROUND_ASPECT_RATIO = 2.25;
