import { useEffect, useState } from 'react';

import { ensureRecommendationSession, recordRecommendationEvents } from './recommendation-session';

type ServedRow = { id: string; recommendation_request_id: string; recommendation_source: string };

type Options = {
  pageSize: number;
  /** Only the rows of this request count; without one, those of each page's own. */
  requestId?: string;
  /** Stands in for the source that each row names. */
  source?: string;
};

/** Tells the backend once what each page of recommendations brought. */
export function useImpressions(
  pages: ServedRow[][] | undefined,
  { pageSize, requestId, source }: Options,
) {
  const [reported] = useState(() => new Set<string>());

  useEffect(() => {
    pages?.forEach((page, pageIndex) => {
      const request = requestId ?? page[0]?.recommendation_request_id;
      const pageKey = `${request}:${pageIndex}`;
      if (!request || reported.has(pageKey)) return;
      const events = page.flatMap((row, index) =>
        row.recommendation_request_id === request
          ? {
              listing_id: row.id,
              event_type: 'impression' as const,
              position: pageIndex * pageSize + index,
              source: source ?? row.recommendation_source,
            }
          : [],
      );
      if (events.length === 0) return;
      reported.add(pageKey);
      ensureRecommendationSession()
        .then((sessionId) => recordRecommendationEvents(sessionId, request, events))
        // Tried again when the pages change next.
        .catch(() => reported.delete(pageKey));
    });
  }, [pages, pageSize, requestId, source, reported]);
}
