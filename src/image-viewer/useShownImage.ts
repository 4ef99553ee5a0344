import { useState } from 'react';

import { clamp } from '@/ui/clamp';

import type { ViewerImage } from './viewer-image';

/**
 * Which image is on show. It stays while others come, go or change places; what follows takes the place
 * of one that is gone. `opening` counts how often the strip had to be laid out anew for that.
 */
export function useShownImage(
  images: readonly ViewerImage[],
  initialIndex: number,
  onStartOver: () => void,
) {
  const last = images.length - 1;
  const [page, setPage] = useState(() => {
    const index = clamp(initialIndex, 0, last);
    return { id: images[index]!.id, index, opening: 0 };
  });

  const kept = images.findIndex(({ id }) => id === page.id);
  const index = kept === -1 ? Math.min(page.index, last) : kept;
  if (kept !== page.index) {
    setPage({ id: images[index]!.id, index, opening: page.opening + 1 });
    onStartOver();
  }

  function commitIndex(next: number) {
    const id = images[next]?.id;
    if (id !== undefined) setPage((shown) => ({ ...shown, id, index: next }));
  }

  return { index, opening: page.opening, commitIndex };
}
