const SLOP = 10;
const RESISTANCE = 0.5;
const MAX_DISTANCE = 96;

type PullListener = { onPull: (distance: number) => void; onRelease: (distance: number) => void };

/** Follows a finger that pulls a list down from its top; the answer stops it. */
export function watchPulls(scroller: HTMLElement, { onPull, onRelease }: PullListener) {
  let start: { x: number; y: number } | undefined;
  let distance: number | undefined;

  function end(at = 0) {
    if (distance !== undefined) onRelease(at);
    start = distance = undefined;
  }

  function begin({ touches }: TouchEvent) {
    end();
    const finger = touches[0];
    if (touches.length === 1 && scroller.scrollTop <= 0) {
      start = { x: finger!.clientX, y: finger!.clientY };
    }
  }

  function move({ touches }: TouchEvent) {
    const finger = touches[0];
    if (!start || !finger) return;
    const [sideways, down] = [Math.abs(finger.clientX - start.x), finger.clientY - start.y];
    if (scroller.scrollTop > 0) return end();
    if (distance === undefined && sideways > SLOP && sideways > down) return end();
    if (distance === undefined && down <= SLOP) return;
    distance = Math.max(0, Math.min(MAX_DISTANCE, (down - SLOP) * RESISTANCE));
    onPull(distance);
  }

  // The browser would reload the whole page on the same gesture.
  scroller.style.overscrollBehaviorY = 'contain';
  const listening = new AbortController();
  const options = { passive: true, signal: listening.signal };
  scroller.addEventListener('touchstart', begin, options);
  scroller.addEventListener('touchmove', move, options);
  scroller.addEventListener('touchend', () => end(distance), options);
  scroller.addEventListener('touchcancel', () => end(), options);
  return () => listening.abort();
}
