/** The nearest value within the bounds; where they cross, `low` holds. Gestures may call it. */
export function clamp(value: number, low: number, high: number) {
  'worklet';
  return Math.max(low, Math.min(high, value));
}
