/** A field of a row or of a push; whatever is no text, or an empty one, counts as absent. */
export function readText(source: unknown, field: string) {
  const value = (source as Record<string, unknown> | null | undefined)?.[field];
  return typeof value === 'string' && value !== '' ? value : undefined;
}

/** What a notification is about. Pushes name the ids in camel case, rows by their columns. */
export function subjectOf(source: unknown) {
  const id = (name: string) => readText(source, `${name}Id`) ?? readText(source, `${name}_id`);
  return {
    type: readText(source, 'type'),
    conversationId: id('conversation'),
    actorId: id('actor'),
    listingId: id('listing'),
    saleId: id('sale'),
  };
}

/** Whether the news is about a listing and leads to its page. */
export const isListingNews = (type = '') =>
  [
    'listing_published',
    'listing_removed',
    'price_drop',
    'favorite_milestone',
    'saved_search_match',
  ].includes(type);
