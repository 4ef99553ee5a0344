const ROTATION_INTERVAL_MS = 4000;
const MAX_KEYWORDS = 8;

/** The prompt, then the suggested keywords without blanks and repeats. */
export function buildRotation(prompt: string, keywords: readonly string[] = []) {
  const rotation = [prompt];
  const seen = new Set([prompt.trim().toLowerCase()]);
  for (const keyword of keywords.map((text) => text.trim())) {
    if (rotation.length > MAX_KEYWORDS) break;
    const known = keyword.toLowerCase();
    if (!keyword || seen.has(known)) continue;
    seen.add(known);
    rotation.push(keyword);
  }
  return rotation;
}

export function phaseIndex(timeMs: number, count: number, intervalMs = ROTATION_INTERVAL_MS) {
  return count > 0 ? Math.floor(timeMs / intervalMs) % count : 0;
}

/** Tells the phase at once and at every whole interval of the wall clock, so that all fields turn together. */
export function startRotationTicker(
  count: number,
  onPhase: (phase: number) => void,
  intervalMs = ROTATION_INTERVAL_MS,
  now: () => number = Date.now,
) {
  let timer: ReturnType<typeof setTimeout>;
  const tick = () => {
    onPhase(phaseIndex(now(), count, intervalMs));
    timer = setTimeout(tick, intervalMs - (now() % intervalMs));
  };
  tick();
  return () => clearTimeout(timer);
}
