import { useState } from 'react';
import { useWindowDimensions } from 'react-native';

import type { Size } from '../scene/geometry';

/** The keyboard must not shrink the photo under the text being typed. Turning the device may. */
export function useKeptLayout(isTyping: boolean) {
  const windowWidth = useWindowDimensions().width;
  const [layout, setLayout] = useState<Size>({ width: 0, height: 0 });
  const [kept, setKept] = useState({ layout, windowWidth });
  // On a tablet only the window gets wider. Either may be told of first.
  const isKept =
    isTyping &&
    windowWidth === kept.windowWidth &&
    layout.width === kept.layout.width &&
    layout.height <= kept.layout.height;
  const isNew = layout !== kept.layout || (!isTyping && windowWidth !== kept.windowWidth);
  if (!isKept && isNew) setKept({ layout, windowWidth });
  return [kept.layout, setLayout] as const;
}
