import { useEffect, useEffectEvent, type RefObject } from 'react';
import type { View } from 'react-native';

import type { EditorWheelZoom } from './useEditorWheelZoom';

/** Wheel travel, in pixels, that doubles the size. */
const DOUBLING_PX = 400;

export function useEditorWheelZoom(
  view: RefObject<View | null>,
  { enabled, onZoomAt }: EditorWheelZoom,
) {
  const turn = useEffectEvent((event: WheelEvent, element: HTMLElement) => {
    const { left, top } = element.getBoundingClientRect();
    const point = { x: event.clientX - left, y: event.clientY - top };
    // Trackpads report a pinch as small turns with the control key.
    const travel = event.ctrlKey ? event.deltaY * 8 : event.deltaY;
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
