import type { SkImage } from '@shopify/react-native-skia';
import { useEffect, useEffectEvent, useState } from 'react';

import { decodeImage } from '@/drawing/decode-image';

/** The decoded photo; null while it decodes and after a failure. */
export function useEditorImage(uri: string, onFailure: (error: unknown) => void) {
  const [decoded, setDecoded] = useState<{ uri: string; image: SkImage } | null>(null);
  const fail = useEffectEvent(onFailure);

  useEffect(() => {
    let isWanted = true;
    let image: SkImage | null = null;
    decodeImage(uri).then(
      (loaded) => {
        if (!isWanted) return loaded.dispose();
        image = loaded;
        setDecoded({ uri, image });
      },
      (error: unknown) => {
        if (isWanted) fail(error);
      },
    );
    return () => {
      isWanted = false;
      // Whoever comes back to this photo before another one has opened must not get it released.
      setDecoded(null);
      image?.dispose();
    };
  }, [uri]);

  return decoded?.uri === uri ? decoded.image : null;
}
