type EditorErrorCode = 'decode_failed' | 'export_failed';

/** A photo that cannot be opened or saved. The message is the code and is never shown. */
export class EditorError extends Error {
  override readonly name = 'EditorError';
  readonly code: EditorErrorCode;

  constructor(code: EditorErrorCode, cause?: unknown) {
    super(code, cause === undefined ? undefined : { cause });
    this.code = code;
  }
}
