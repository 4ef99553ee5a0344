import { useEffect, useState } from 'react';

import { publicPhotoUrl } from '@/data/backend';
import type { ListingCardRow } from '@/data/listings/listing';
import { prefetchPhotos } from '@/data/media/variants';

const COVER_WIDTH = 50;
const MAX_KNOWN_PAGES = 60;

/** Loads the smallest copy of every cover of a new page, so that its cards are never empty. */
export function useCoverPrefetch(pages: ListingCardRow[][] | undefined, displayWidth: number) {
  const [known] = useState(() => new Set<string>());

  useEffect(() => {
    pages?.forEach((page, index) => {
      // Older pages would push each other out of the set and be loaded again with every new one.
      if (index < pages.length - MAX_KNOWN_PAGES) return;
      const key = [displayWidth, index, page[0]?.id ?? ''].join('|');
      if (page.length === 0 || known.has(key)) return;
      if (known.size === MAX_KNOWN_PAGES) known.delete(known.values().next().value!);
      known.add(key);
      const covers = page.flatMap((row) => row.photo_paths?.[0] ?? []);
      prefetchPhotos(covers.map(publicPhotoUrl), COVER_WIDTH);
    });
  }, [pages, displayWidth, known]);
}
