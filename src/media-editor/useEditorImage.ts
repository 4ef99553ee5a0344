import type { SkImage } from '@shopify/react-native-skia';
import { useEffect, useEffectEvent, useState } from 'react';

import { useWhenBackOnline } from '@/data/useWhenBackOnline';
import { decodeImage } from '@/drawing/decode-image';

/** The decoded photo, once there is one. A failure is tried again when the network is back. */
export function useEditorImage(uri: string, onFailure: (error: unknown) => void) {
  const [opened, setOpened] = useState<{ uri: string; photo: SkImage | null } | null>(null);
  const [attempt, setAttempt] = useState(0);
  const fail = useEffectEvent(onFailure);
  const photo = opened?.uri === uri ? opened.photo : undefined;
  const hasFailed = photo === null;
  useWhenBackOnline(hasFailed, () => setAttempt(attempt + 1));

  useEffect(() => {
    let isWanted = true;
    let image: SkImage | null = null;
    decodeImage(uri).then(
      (loaded) => {
        if (!isWanted) return loaded.dispose();
        image = loaded;
        setOpened({ uri, photo: image });
      },
      (error: unknown) => {
        if (!isWanted) return;
        setOpened({ uri, photo: null });
        fail(error);
      },
    );
    return () => {
      isWanted = false;
      // Whoever comes back to this photo before another one has opened must not get it released.
      setOpened(null);
      image?.dispose();
    };
  }, [uri, attempt]);

  return { photo, hasFailed };
}
