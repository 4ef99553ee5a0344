import { Platform } from 'react-native';

import './page-scrolling';
import { Colors } from './tokens';

const STYLES = `
:root {
  /* Each serif weight is a family of its own; the browser would embolden it once more. */
  font-synthesis-weight: none;
  caret-color: ${Colors.light.tint};
}

::selection { background: ${Colors.light.tint}40; }

/* The browser's own fill would be a box inside the field's frame. */
input:autofill { background-clip: text; }

/* What the keys reach is scrolled clear of the bars that float over a list. */
:focus-visible { scroll-margin-block: 72px 112px; }

/* No specificity, so that controls with a focus look of their own can switch it off. */
:where(:focus-visible) { outline: 2px solid ${Colors.light.tintSolid}; outline-offset: 2px; }
`;

/** The keys that people expect of these roles; the platform's pressable view leaves them out. */
const PRESS_KEYS: Partial<Record<string, string>> = {
  link: 'Enter',
  checkbox: ' ',
  menuitem: ' ',
  radio: ' ',
  search: ' ',
  switch: ' ',
  tab: ' ',
};

function pressByKey(event: KeyboardEvent) {
  const { target, key, repeat } = event;
  if (!(target instanceof HTMLDivElement)) return;
  if (key !== PRESS_KEYS[target.getAttribute('role') ?? '']) return;
  event.preventDefault();
  if (!repeat) target.click();
}

const ACROSS = '[role=tablist], [role=radiogroup]';
const DOWN = '[role=menu], [role=radiogroup]';

/** Screen readers promise that the arrows walk along these. */
const WALKS: Partial<Record<string, [step: number, along: string]>> = {
  ArrowLeft: [-1, ACROSS],
  ArrowRight: [1, ACROSS],
  ArrowUp: [-1, DOWN],
  ArrowDown: [1, DOWN],
};

function walkByKey(event: KeyboardEvent) {
  const [step, along] = WALKS[event.key] ?? [];
  if (!step || event.altKey || event.ctrlKey || event.metaKey) return;
  const from = event.target as HTMLElement;
  // A menu that has just opened has the focus beside it.
  const row = from.closest(along!) ?? from.closest('[role=dialog]')?.querySelector('[role=menu]');
  const parts = Array.from(
    row?.querySelectorAll<HTMLElement>('[role=menuitem], [role=radio], [role=tab]') ?? [],
  );
  if (parts.length === 0) return;
  event.preventDefault();
  const place = parts.indexOf(from);
  parts.at(place < 0 && step < 0 ? -1 : (place + step) % parts.length)!.focus();
}

if (Platform.OS === 'web') {
  const sheet = document.createElement('style');
  sheet.textContent = STYLES;
  document.head.append(sheet);
  document.addEventListener('keydown', pressByKey, { capture: true });
  document.addEventListener('keydown', walkByKey, { capture: true });
}
