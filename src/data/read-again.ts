import { matchQuery, type QueryClient, type QueryKey } from '@tanstack/react-query';

type Shown = 'deal' | 'chats';

declare module '@tanstack/react-query' {
  interface Register {
    /** Stands at the one place that reads a key: a second reader without it would take it away. */
    queryMeta: { shows: readonly Shown[] };
  }
}

/**
 * Has everything read again that says it shows this: where the offers, the hand-off, the sale and
 * the reviews of a deal stand, or what is new in the chats. Endless lists don't say so, since their
 * cards would leap. What these families hold is read along, once.
 */
export const readAgain = (cache: QueryClient, shown: Shown, families: QueryKey[] = []) =>
  cache.invalidateQueries({
    predicate: (query) =>
      query.meta?.shows.includes(shown) ||
      families.some((queryKey) => matchQuery({ queryKey }, query)),
  });
