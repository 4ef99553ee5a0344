type PopState = Event & { state?: unknown };

/**
 * Lets a screen with unsaved changes catch the browser's back button before the router does. The
 * listener has to be registered ahead of the router's own, so the root layout imports this first.
 */
export const popGate: { hold: ((event: PopState) => void) | null } = { hold: null };

if (process.env.EXPO_OS === 'web' && typeof window !== 'undefined') {
  window.addEventListener('popstate', (event) => popGate.hold?.(event));
}
