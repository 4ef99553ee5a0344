import { onlineManager, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { listingKeys } from '@/data/query-keys';

/** For a photo that can't be shown: its seller may have replaced it, so the listing is read again, once. */
export function useLostPhotos(listingId: string) {
  const cache = useQueryClient();
  const [lost] = useState(() => new Set<string>());
  return (path: string) => {
    if (!onlineManager.isOnline() || lost.has(path)) return;
    lost.add(path);
    void cache.invalidateQueries({ queryKey: listingKeys.detail(listingId) });
  };
}
