type Hold = ((event: Event & { state?: unknown }) => void) | null;

/**
 * Lets a screen with unsaved changes catch the browser's back button before the router does. The
 * listener has to be registered ahead of the router's own, so the root layout imports this first.
 */
export const popGate: {
  hold: Hold;
  /** For a window that covers the screen, and is asked in its place. */
  holdAbove: Hold;
} = { hold: null, holdAbove: null };

// Chromium and newer Safari and Firefox know where in the history the page stands.
export function historyIndex(): number | undefined {
  return (window as { navigation?: { currentEntry?: { index: number } } }).navigation?.currentEntry
    ?.index;
}

if (process.env.EXPO_OS === 'web' && typeof window !== 'undefined') {
  window.addEventListener('popstate', (event) => (popGate.holdAbove ?? popGate.hold)?.(event));
}
