import { Platform } from 'react-native';

// The window itself never scrolls: lists and pages in it do. Without this, keys would move nothing
// until something in them was pressed, and the wheel nothing beside a narrow column.

/** How far one turn of a mouse wheel goes at least; a trackpad sends far smaller ones. */
const NOTCH_PX = 50;

const SCROLL_KEYS = new Set([' ', 'PageDown', 'PageUp', 'ArrowDown', 'ArrowUp', 'Home', 'End']);

const COLUMNS = [0.5, 0.25, 0.75];
const LEVELS = [0.5, 0.75];

function scrollerAround(element: Element | null): Element | null {
  if (!element) return null;
  const isScroller =
    element.scrollHeight > element.clientHeight &&
    /auto|scroll/.test(getComputedStyle(element).overflowY);
  return isScroller ? element : scrollerAround(element.parentElement);
}

/** What scrolls in the middle of the window at this height, and isn't covered by another window. */
function scrollerAt(y: number) {
  const found = COLUMNS.map((x) => document.elementFromPoint(x * innerWidth, y));
  return found.map(scrollerAround).find(Boolean);
}

let aim = { scroller: null as Element | null, top: 0, at: 0 };

function scrollByWheel(event: WheelEvent) {
  const { target, deltaY, clientY, ctrlKey, defaultPrevented, timeStamp } = event;
  if (!deltaY || ctrlKey || defaultPrevented || scrollerAround(target as Element)) return;
  const scroller = scrollerAt(clientY);
  if (!scroller) return;
  const isNotch =
    Math.abs(deltaY) >= NOTCH_PX && !matchMedia('(prefers-reduced-motion: reduce)').matches;
  // Quick turns add up, though the page is still on its way.
  const isUnderWay = aim.scroller === scroller && timeStamp - aim.at < 200;
  const from = isNotch && isUnderWay ? aim.top : scroller.scrollTop;
  const end = scroller.scrollHeight - scroller.clientHeight;
  aim = { scroller, top: Math.min(Math.max(from + deltaY, 0), end), at: timeStamp };
  // The platform puts a `scrollTo` of its own in place of the browser's.
  scroller.scroll({ top: aim.top, behavior: isNotch ? 'smooth' : 'instant' });
}

let pressed: Element | null = null;

/** What was pressed last says which of several lists is meant. */
function chosenScroller() {
  const chosen = scrollerAround(pressed);
  if (chosen?.isConnected) {
    const { left, top, width, height } = chosen.getBoundingClientRect();
    const shown = document.elementFromPoint(left + width / 2, top + height / 2);
    if (chosen.contains(shown)) return chosen;
  }
  return LEVELS.map((y) => scrollerAt(y * innerHeight)).find(Boolean);
}

/** The browser scrolls what has the focus, so the page gets it as soon as a key is to scroll it. */
function focusScroller({ key, altKey, ctrlKey, metaKey, defaultPrevented }: KeyboardEvent) {
  if (!SCROLL_KEYS.has(key) || altKey || ctrlKey || metaKey || defaultPrevented) return;
  const focused = document.activeElement as HTMLElement | null;
  if (scrollerAround(focused)) return;
  // Fields and buttons take the other keys themselves.
  const isTaken = !key.startsWith('Page') || focused?.matches('input, textarea');
  if (focused && focused.tabIndex >= 0 && isTaken) return;
  const scroller = chosenScroller();
  if (!(scroller instanceof HTMLElement)) return;
  scroller.tabIndex = -1;
  scroller.style.outline = 'none';
  scroller.focus({ preventScroll: true });
}

if (Platform.OS === 'web') {
  document.addEventListener('wheel', scrollByWheel, { passive: true });
  document.addEventListener('pointerdown', ({ target }) => (pressed = target as Element), true);
  document.addEventListener('keydown', focusScroller);
}
