/** One image to look at, save or share. */
export type ViewerImage = {
  /** Unique within its list. */
  id: string;
  /** A web address or a local file. */
  uri: string;
  /** Pixels, until the image reports its own size. */
  width?: number;
  height?: number;
  /** The name of a saved or shared copy. */
  filename?: string;
  /** What is stamped on a saved copy: the wordmark alone when absent, nothing when false. */
  watermark?: { label?: string | null } | false;
  /** Names the image in the cache when its address changes and the picture doesn't. */
  cacheKey?: string;
  /** Asked once for a fresh address when a download fails. */
  refreshUri?: () => Promise<string | null>;
  /** Told when it can't be shown. */
  onLost?: () => void;
};

export type ImageViewerProps = {
  visible: boolean;
  images: readonly ViewerImage[];
  initialIndex?: number;
  onClose: () => void;
};
