import { useEffect, useEffectEvent } from 'react';

import { useIsScreenShown } from '@/ui/useIsScreenShown';

import { ZOOM_STEP } from './geometry';
import type { ViewerKeyboard } from './useViewerKeyboard';

/** The arrows page; plus, minus and zero zoom. Escape reaches the viewer through its window. */
export function useViewerKeyboard({ onStep, onZoom, onReset }: ViewerKeyboard) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    // With these they are the browser's own zoom and history.
    if (event.ctrlKey || event.metaKey || event.altKey) return;
    const actions: Record<string, () => void> = {
      ArrowLeft: () => onStep(-1),
      ArrowRight: () => onStep(1),
      '+': () => onZoom(ZOOM_STEP),
      '=': () => onZoom(ZOOM_STEP),
      '-': () => onZoom(1 / ZOOM_STEP),
      '0': onReset,
    };
    const action = actions[event.key];
    if (!action) return;
    event.preventDefault();
    action();
  });
  const isShown = useIsScreenShown();
  useEffect(() => {
    if (!isShown) return;
    const listen = (event: KeyboardEvent) => press(event);
    window.addEventListener('keydown', listen);
    return () => window.removeEventListener('keydown', listen);
  }, [isShown]);
}
