import type { RefObject } from 'react';
import type { View } from 'react-native';

import type { Point } from '../scene/geometry';

export interface EditorWheelZoom {
  enabled: boolean;
  /** The point lies in the view; the factor is above 1 to come closer. */
  onZoomAt: (point: Point, factor: number) => void;
  /** The wheel with the shift key; clockwise. */
  onTurn: (radians: number) => void;
}

/** Only browsers have a wheel. */
export function useEditorWheelZoom(_view: RefObject<View | null>, _wheel: EditorWheelZoom) {}
