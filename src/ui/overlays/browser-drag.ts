// What phones do by themselves for a drag, and browsers don't.

const MEMORY_MS = 120;
const REST_MS = 60;

let path: { y: number; at: number }[] = [];
let releasedAt = 0;

export function notePointer(y: number, at: number) {
  path = [...path.filter((point) => at - point.at <= MEMORY_MS), { y, at }];
}

/** The speed of a mouse or finger as it lets go, in points per second; 0 once it has rested. */
export function releaseVelocity(now = releasedAt) {
  const first = path[0];
  const last = path.at(-1);
  if (!first || !last || first === last || now - last.at > REST_MS) return 0;
  return ((last.y - first.y) / (last.at - first.at)) * 1000;
}

/** Whether the mouse went down in a text field: it selects text there and drags nothing. */
export function isFieldFocused() {
  return ['INPUT', 'TEXTAREA'].includes(document.activeElement?.tagName ?? '');
}

/** A mouse drag ends with a click on whatever lies under the pointer. */
export function swallowNextClick() {
  const swallow = (event: Event) => event.stopPropagation();
  window.addEventListener('click', swallow, { capture: true });
  setTimeout(() => window.removeEventListener('click', swallow, { capture: true }));
}

// The events' own times: on a busy page they are handled late and in bursts.
if (process.env.EXPO_OS === 'web') {
  const options = { capture: true, passive: true };
  window.addEventListener('pointerdown', () => (path = []), options);
  window.addEventListener(
    'pointermove',
    (event) => event.buttons > 0 && notePointer(event.clientY, event.timeStamp),
    options,
  );
  window.addEventListener('pointerup', (event) => (releasedAt = event.timeStamp), options);
}
