const PLAIN_CODE = /^[\w.:-]{1,64}$/;

/** A short code that is safe to report; free text may name people or addresses. */
export function getSocialSignInErrorCode(cause: unknown): string | undefined {
  let code: unknown;
  if (typeof cause === 'object' && cause !== null && 'code' in cause) code = cause.code;
  else if (cause instanceof Error) code = cause.message;
  if (typeof code !== 'string' && typeof code !== 'number') return undefined;
  const text = String(code).trim();
  return PLAIN_CODE.test(text) ? text : undefined;
}
