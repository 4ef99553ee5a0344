import { Platform } from 'react-native';

/** When the finger of a long press is lifted, a browser may click on what has opened under it. */
export function ignoreEndOfTouch() {
  if (Platform.OS !== 'web') return;
  const listening = new AbortController();
  const { signal } = listening;
  addEventListener('touchend', (event) => event.preventDefault(), { signal, capture: true });
  addEventListener('pointerdown', () => listening.abort(), { signal, capture: true });
}
