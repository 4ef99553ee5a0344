import type { QueryClient } from '@tanstack/react-query';

import { invalidate } from '@/data/invalidate';
import { invalidateProfileOverview, saleKeys, transactionKeys } from '@/data/query-keys';

import { reviewKeys } from './keys';

/** Everything that lists or counts reviews: a new one may also reveal the one it answers. */
export function invalidateReviewViews(cache: QueryClient) {
  invalidate(cache, [
    reviewKeys.detailAll,
    saleKeys.conversationsAll,
    reviewKeys.receivedAll,
    reviewKeys.writtenAll,
    reviewKeys.statsAll,
    reviewKeys.facetsAll,
    transactionKeys.all,
  ]);
  void invalidateProfileOverview(cache);
}
