import type { RefObject } from 'react';
import type { View } from 'react-native';

export interface WheelZoom {
  enabled?: boolean;
  /** The point lies in the view; the factor is above 1 to come closer. */
  onZoomAt: (point: { x: number; y: number }, factor: number) => void;
  /** The wheel with the shift key; clockwise. */
  onTurn?: (radians: number) => void;
}

/** Only browsers have a wheel. */
export function useWheelZoom(_view: RefObject<View | null>, _wheel: WheelZoom) {}
