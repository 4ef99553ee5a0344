/**
 * Lets a screen with unsaved changes, or a window above it, catch the browser's back button before
 * the router does. The listener has to be registered ahead of the router's own, so the root layout
 * imports this first.
 */
export const popGate: {
  hold: ((event: Event, isOwnStep: boolean) => void) | null;
  /** What back does to each window that is up, the top one last. */
  windows: (() => void)[];
} = { hold: null, windows: [] };

type BrowserNavigation = EventTarget & {
  currentEntry?: { index: number };
  entries(): { sameDocument: boolean }[];
};

const browserNavigation = () => (window as { navigation?: BrowserNavigation }).navigation;

// Chromium and newer Safari and Firefox know where in the history the page stands.
export const historyIndex = () => browserNavigation()?.currentEntry?.index;

let ownStepUntil = 0;
let held: { index?: number } | undefined;
let spareIndex: number | undefined;

/** From the first page of a visit, back leaves the site unheard: a copy of its entry can be caught. */
export function makeBackCatchable() {
  if (process.env.EXPO_OS !== 'web') return;
  // A page that is being brought back only passes through the first entry.
  if (held || Date.now() < ownStepUntil) return;
  const index = historyIndex();
  if (index === undefined || browserNavigation()?.entries()[index - 1]?.sameDocument) return;
  window.history.pushState(window.history.state, '');
  spareIndex = index + 1;
}

const OWN_STEP_MS = 1000;

function watchHistory() {
  let formerIndex: number | undefined;
  browserNavigation()?.addEventListener('currententrychange', (event) => {
    formerIndex = (event as { from?: { index: number } }).from?.index;
  });

  // The app goes back by itself too, often from a button in a window; an event doesn't say who asked.
  const go = window.history.go.bind(window.history);
  window.history.go = (steps) => {
    ownStepUntil = Date.now() + OWN_STEP_MS;
    go(steps);
  };

  window.addEventListener('popstate', (event) => {
    const isOwnStep = Date.now() < ownStepUntil;
    ownStepUntil = 0;
    const index = historyIndex();
    if (!held && (isOwnStep || popGate.windows.length === 0)) {
      const hasLeftSpare =
        index !== undefined && index + 1 === spareIndex && formerIndex === spareIndex;
      if (!hasLeftSpare) return popGate.hold?.(event, isOwnStep);
      event.stopImmediatePropagation();
      return window.history.back();
    }

    // The browser has moved already: it is brought back first, then the top window is told.
    event.stopImmediatePropagation();
    const isReturning = held !== undefined;
    held ??= { index: formerIndex };
    const isKnown = index !== undefined && held.index !== undefined;
    const steps = isKnown ? held.index! - index : Number(!isReturning);
    if (steps !== 0) return go(steps);
    held = undefined;
    popGate.windows.at(-1)?.();
  });
}

if (process.env.EXPO_OS === 'web' && typeof window !== 'undefined') watchHistory();
