let region: HTMLElement | undefined;
let waiting: string[] = [];

function addRegion() {
  const added = document.createElement('div');
  added.setAttribute('aria-live', 'assertive');
  added.style.cssText =
    'position:absolute;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)';
  return document.body.appendChild(added);
}

/** Has a screen reader say what isn't shown. */
export function announce(text: string) {
  const heard = (region ??= addRegion());
  waiting.push(text);
  if (waiting.length > 1) return;
  heard.textContent = '';
  // A region speaks of what changes after it was there.
  setTimeout(() => {
    heard.textContent = waiting.join('\n');
    waiting = [];
  }, 100);
}
