type ImageActionErrorCode =
  'download_failed' | 'permission_denied' | 'permission_blocked' | 'share_unavailable';

/** An image that cannot be saved or shared. The message is the code and is never shown. */
export class ImageActionError extends Error {
  override readonly name = 'ImageActionError';
  readonly code: ImageActionErrorCode;

  constructor(code: ImageActionErrorCode, cause?: unknown) {
    super(code, cause === undefined ? undefined : { cause });
    this.code = code;
  }
}
