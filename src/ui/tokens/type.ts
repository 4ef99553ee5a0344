import { Platform, type TextStyle } from 'react-native';

const SYSTEM_SANS = Platform.select({
  web: 'system-ui, -apple-system, "Segoe UI", Roboto, "Helvetica Neue", Arial, sans-serif',
  ios: 'System',
  default: 'normal',
});

export const Fonts = {
  sans: SYSTEM_SANS,
  serif: 'Fraunces_700Bold',
  serifSemiBold: 'Fraunces_600SemiBold',
  rounded: Platform.select({ ios: 'ui-rounded', default: SYSTEM_SANS }),
  mono: Platform.select({ ios: 'Menlo', default: 'monospace' }),
} as const;

export const TypeSize = {
  nano: 10,
  micro: 11,
  caption: 12,
  label: 13,
  bodySmall: 14,
  body: 15,
  bodyLarge: 16,
  headline: 18,
  title: 20,
  heading: 24,
  display: 28,
  hero: 32,
  numeral: 40,
} as const;

export const TypeWeight = {
  plain: '400',
  medium: '500',
  semibold: '600',
  bold: '700',
  heavy: '800',
} as const;

export type TypeSizeKey = keyof typeof TypeSize;
export type TypeWeightKey = keyof typeof TypeWeight;

/** A text style off the named list: size and weight, nothing else. */
export function rung(size: TypeSizeKey, weight: TypeWeightKey) {
  return { fontSize: TypeSize[size], fontWeight: TypeWeight[weight] };
}

export const Type = {
  displayLarge: { ...rung('hero', 'semibold'), letterSpacing: -0.3 },
  display: { ...rung('display', 'bold'), letterSpacing: -0.2 },
  title: { ...rung('title', 'bold'), letterSpacing: -0.2 },
  headline: rung('headline', 'bold'),
  bodyLarge: rung('bodyLarge', 'bold'),
  body: rung('body', 'plain'),
  bodyStrong: rung('body', 'bold'),
  bodySmall: rung('bodySmall', 'medium'),
  bodySmallStrong: rung('bodySmall', 'bold'),
  label: rung('label', 'semibold'),
  labelStrong: rung('label', 'bold'),
  caption: rung('caption', 'semibold'),
  captionStrong: rung('caption', 'bold'),
  micro: rung('micro', 'bold'),
} as const satisfies Record<string, TextStyle>;

export type TypeKey = keyof typeof Type;

/** Line height of the serif display headlines, as a multiple of their size. */
export const DISPLAY_LEADING = 1.2;

/** How far texts follow the system's font scale. */
export const MaxFontScale = { chrome: 1.4, form: 1.6 } as const;

/** The small heading above a group of rows. */
export const UpperCaption = {
  ...Type.captionStrong,
  textTransform: 'uppercase',
  letterSpacing: 0.8,
} as const;
