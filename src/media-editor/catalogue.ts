import type { Size } from './scene/geometry';
import type { TextStyle } from './scene/scene';

const TOOL_ORDER = ['crop', 'text', 'sticker', 'mosaic', 'brush'] as const;
export type EditorTool = (typeof TOOL_ORDER)[number];

/** The tools asked for, in the editor's own order; all of them when none is asked for. */
export function offeredTools(tools: readonly EditorTool[] | undefined): readonly EditorTool[] {
  return tools?.length ? TOOL_ORDER.filter((tool) => tools.includes(tool)) : TOOL_ORDER;
}

export const SIZE_STEPS = ['tiny', 'small', 'medium', 'large', 'huge'] as const;
export type SizeStep = (typeof SIZE_STEPS)[number];

/** Widths of ink and sides of mosaic cells, as fractions of the photo's short side. */
export const BRUSH_FRACTIONS: Record<SizeStep, number> = {
  tiny: 0.004,
  small: 0.006,
  medium: 0.014,
  large: 0.028,
  huge: 0.045,
};
export const MOSAIC_FRACTIONS: Record<SizeStep, number> = {
  tiny: 0.012,
  small: 0.02,
  medium: 0.04,
  large: 0.08,
  huge: 0.12,
};
export const MOSAIC_WIDTH_FRACTION = 0.1;
export const STICKER_SIZE_FRACTION = 0.28;
export const TEXT_SIZE_FRACTION = 0.09;
export const TAG_SIZE_FRACTION = 0.064;

export const BRUSH_SWATCHES = [
  '#FFFFFF',
  '#111111',
  '#FF3B30',
  '#FF9500',
  '#FFD60A',
  '#34C759',
  '#5AC8FA',
  '#0A84FF',
  '#6C3BFF',
  '#FF2D9B',
] as const;

export const TEXT_SWATCHES = [
  '#FFFFFF',
  '#111111',
  '#FF543D',
  '#FFD400',
  '#45C86B',
  '#55C8F3',
  '#334DFF',
  '#8138EF',
  '#C638E8',
  '#F3378A',
] as const;

export const TEXT_STYLES: readonly TextStyle[] = ['plain', 'outline', 'solid'];

export const TEXT_PRESETS: readonly { color: string; style: TextStyle }[] = [
  { color: '#FFD400', style: 'outline' },
  { color: '#FF543D', style: 'solid' },
  { color: '#55C8F3', style: 'outline' },
  { color: '#45C86B', style: 'solid' },
  { color: '#C638E8', style: 'outline' },
  { color: '#FFFFFF', style: 'solid' },
];

export const EMOJI_STICKERS = [
  '\u{1F525}',
  '\u{2764}\u{FE0F}',
  '\u{1F44D}',
  '\u{2728}',
  '\u{2B50}',
  '\u{1F60D}',
  '\u{1F381}',
  '\u{1F4AF}',
  '\u{1F6CD}\u{FE0F}',
  '\u{1F4E6}',
  '\u{2705}',
  '\u{26A1}',
  '\u{1F4B0}',
  '\u{1F3F7}\u{FE0F}',
  '\u{1F44C}',
  '\u{1F64C}',
] as const;

export const BADGE_IDS = ['vendido', 'nuevo', 'rebaja', 'arrow', 'ring'] as const;
export type BadgeId = (typeof BADGE_IDS)[number];

export interface BadgeSpec {
  shape: 'pill' | 'arrow' | 'ring';
  color: string;
  textColor?: string;
  /** Width ÷ height. */
  aspect: number;
}

export const BADGE_SPECS: Record<BadgeId, BadgeSpec> = {
  vendido: { shape: 'pill', color: '#FF3C14', textColor: '#FFFFFF', aspect: 2.6 },
  nuevo: { shape: 'pill', color: '#2E7D32', textColor: '#FFFFFF', aspect: 2.2 },
  rebaja: { shape: 'pill', color: '#F4B400', textColor: '#111111', aspect: 2.4 },
  arrow: { shape: 'arrow', color: '#FF3C14', aspect: 1.7 },
  ring: { shape: 'ring', color: '#FF3C14', aspect: 1 },
};

export const RATIO_IDS = ['free', 'original', 'square', 'portrait', 'wide'] as const;
export type RatioId = (typeof RATIO_IDS)[number];

const RATIO_PRESETS = { square: 1, portrait: 0.75, wide: 4 / 3 } as const;

/** Width ÷ height of the crop frame; none while the frame is free. */
export function ratioAspect(ratio: RatioId, base: Size): number | undefined {
  if (ratio === 'free') return undefined;
  if (ratio !== 'original') return RATIO_PRESETS[ratio];
  return base.width > 0 && base.height > 0 ? base.width / base.height : undefined;
}
