import { useState } from 'react';

import { clamp } from '@/ui/clamp';

import type { ViewerImage } from './viewer-image';

/**
 * Which image is on show. It stays while others join the list; `opening` counts how often the strip
 * had to be laid out anew, since the image moved or went, or the viewer was opened on another.
 */
export function useShownImage(
  images: readonly ViewerImage[],
  initialIndex: number,
  onStartOver: () => void,
) {
  const startIndex = clamp(initialIndex, 0, images.length - 1);
  const openedId = images[startIndex]!.id;
  const [page, setPage] = useState({ openedId, id: openedId, index: startIndex, opening: 0 });

  const kept = page.openedId === openedId ? images.findIndex(({ id }) => id === page.id) : -1;
  const index = kept === -1 ? startIndex : kept;
  if (kept !== page.index) {
    setPage({ openedId, id: images[index]!.id, index, opening: page.opening + 1 });
    onStartOver();
  }

  function commitIndex(next: number) {
    const id = images[next]?.id;
    if (id !== undefined) setPage((shown) => ({ ...shown, id, index: next }));
  }

  return { index, opening: page.opening, commitIndex };
}
