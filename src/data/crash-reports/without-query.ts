/** Addresses can carry tokens and codes behind the question mark or the hash. */
export const withoutQuery = (address: string) => address.replace(/[?#].*$/, '');

/** Takes the queries out of what the reporter notes about requests and navigation. */
export function cleanNote<Note extends { data?: Record<string, unknown> }>(note: Note): Note {
  const { data } = note;
  for (const key of ['url', 'from', 'to']) {
    if (typeof data?.[key] === 'string') data[key] = withoutQuery(data[key]);
  }
  return note;
}
