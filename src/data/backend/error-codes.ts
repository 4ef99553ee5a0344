/** What a failure says. The backend's errors are plain objects with a message, not `Error`s. */
function errorText(error: unknown) {
  const message = (error as { message?: unknown } | null | undefined)?.message;
  return typeof message === 'string' ? message : String(error ?? '');
}

/** The meaning of the first code, in the table's order, that a failure names. */
export function matchErrorCode<const Meaning>(error: unknown, meanings: Record<string, Meaning>) {
  const text = errorText(error);
  return Object.entries(meanings).find(([code]) => text.includes(code))?.[1];
}
