import { useEffect, useState } from 'react';

import { loadFonts, type DrawingFonts } from '@/drawing/fonts';

const RETRY_MS = 2000;

/** The fonts, null until they are there. After a failure they are asked for again and again. */
export function useEditorFonts() {
  const [fonts, setFonts] = useState<DrawingFonts | null>(null);
  const [failures, setFailures] = useState(0);

  useEffect(() => {
    let isShown = true;
    function load() {
      loadFonts().then(
        (loaded) => isShown && setFonts(loaded),
        () => isShown && setFailures(failures + 1),
      );
    }
    const timer = failures === 0 ? void load() : setTimeout(load, RETRY_MS);
    return () => {
      isShown = false;
      clearTimeout(timer);
    };
  }, [failures]);

  return { fonts, fontsFailed: !fonts && failures > 0 };
}
