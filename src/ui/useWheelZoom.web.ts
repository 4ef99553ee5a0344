import { useEffect, useEffectEvent, type RefObject } from 'react';
import type { View } from 'react-native';

import type { WheelZoom } from './useWheelZoom';

/** Wheel travel, in pixels, that doubles the size. */
const DOUBLING_PX = 400;
const QUARTER_TURN_PX = 1200;

export function useWheelZoom(
  view: RefObject<View | null>,
  { enabled = true, onZoomAt, onTurn }: WheelZoom,
) {
  const turn = useEffectEvent((event: WheelEvent, element: HTMLElement) => {
    if (event.shiftKey && onTurn) {
      // Some systems make it a sideways scroll.
      return onTurn((((event.deltaY || event.deltaX) / QUARTER_TURN_PX) * Math.PI) / 2);
    }
    const { left, top } = element.getBoundingClientRect();
    const point = { x: event.clientX - left, y: event.clientY - top };
    // Trackpads report a pinch as small turns with the control key.
    const travel = event.ctrlKey && Math.abs(event.deltaY) < 50 ? event.deltaY * 8 : event.deltaY;
    onZoomAt(point, 2 ** (-travel / DOUBLING_PX));
  });
  useEffect(() => {
    const element = view.current as unknown as HTMLElement | null;
    if (!enabled || !element) return;
    const listen = (event: WheelEvent) => {
      event.preventDefault();
      turn(event, element);
    };
    element.addEventListener('wheel', listen, { passive: false });
    return () => element.removeEventListener('wheel', listen);
  }, [enabled, view]);
}
