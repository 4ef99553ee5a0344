export type ViewerKeyboard = {
  onStep: (direction: 1 | -1) => void;
  /** The factor is above 1 to come closer. */
  onZoom: (factor: number) => void;
  onReset: () => void;
};

/** Only browsers have keys. */
export function useViewerKeyboard(_keyboard: ViewerKeyboard) {}
