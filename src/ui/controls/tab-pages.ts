export function offsetForIndex(index: number, width: number) {
  'worklet';
  return width > 0 ? index * width : 0;
}

export function pageProgressFromOffset(x: number, width: number, count: number) {
  'worklet';
  if (width <= 0 || count <= 0) return 0;
  return Math.min(Math.max(x / width, 0), count - 1);
}

export function pageIndexFromOffset(x: number, width: number, count: number) {
  'worklet';
  if (width <= 0 || count <= 0) return 0;
  return Math.min(Math.max(Math.floor(x / width + 0.5), 0), count - 1);
}

/** Whether a page fills the view; browsers round offsets to the pixels of the screen. */
export function isAtPage(x: number, width: number) {
  return Math.abs(x - offsetForIndex(Math.round(x / width), width)) <= 1;
}
