import type { IconSize } from '@/ui/tokens';

/** The editor is always dark, whatever the app's theme. */
export const EditorColors = {
  stage: '#0E0B09',
  backdrop: '#141010',
  panel: '#211B17',
  tray: '#141010',
  control: '#292219',
  controlSelected: '#38302A',
  border: '#362D26',
  text: '#F2F0EE',
  textMuted: '#AAA6A2',
  textDisabled: '#4A3E36',
  accent: '#EE4F2F',
  onAccent: '#200B04',
  danger: '#F87171',
  onPhoto: '#FFFFFF',
  /** Outside the crop frame. */
  scrim: 'rgba(0,0,0,0.6)',
  /** The thirds lines of the crop frame. */
  guide: 'rgba(255,255,255,0.4)',
  tagPrompt: 'rgba(32,26,22,0.7)',
  inputBar: 'rgba(14,11,9,0.88)',
  swatchRing: 'rgba(255,255,255,0.25)',
} as const;

export const EditorType = { label: 11, caption: 13, body: 15, title: 17, display: 24 } as const;

export const EditorIcon = { sm: 'md', md: 'lg', lg: 'lg' } as const satisfies Record<
  string,
  keyof typeof IconSize
>;

export const BAR_HEIGHT = 56;
export const BROWSE_PANEL_HEIGHT = 168;
export const PANEL_HEIGHT = 224;
export const STICKER_PANEL_HEIGHT = 316;
