/** The viewer is always dark, whatever the app's theme. */
export const ViewerColors = {
  backdrop: '#080808',
  ink: '#FFFFFF',
  failed: '#9A9A9A',
  /** Stands out on the backdrop as well as on a white photo. */
  control: 'rgba(38,38,38,0.72)',
  controlPressed: 'rgba(12,12,12,0.9)',
  status: 'rgba(38,38,38,0.9)',
} as const;
