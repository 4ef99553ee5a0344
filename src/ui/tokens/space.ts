import type { ViewStyle } from 'react-native';

export const IconSize = { xs: 12, sm: 16, md: 20, lg: 24, xl: 32, xxl: 48 } as const;

export const Space = {
  none: 0,
  hair: 2,
  xs: 4,
  sm: 8,
  md: 12,
  lg: 16,
  xl: 24,
  xxl: 32,
  xxxl: 48,
  max: 64,
} as const;

export const LayoutSpacing = { pageGutter: Space.lg, cardGap: Space.lg } as const;

/** Heights of buttons, fields and other controls. */
export const Control = { xs: 28, sm: 36, md: 44, lg: 52 } as const;

/** Round icon buttons: the touch target and the visible discs. */
export const IconKey = { target: 48, disc: 42, discSm: 38 } as const;

export const Radius = { sm: 10, md: 14, lg: 20, xl: 24, pill: 999 } as const;

export const TabBarHeight = 68;
export const TabBarBasePad = 8;

export const MaxContentWidth = 1200;
export const FormContentWidth = 700;
export const WideContentWidth = 1320;

export const Breakpoints = { desktop: 900 } as const;

/** Columns of a listing grid for a content width. */
export function gridColumns(width: number) {
  if (width >= 1080) return 4;
  return width >= 700 ? 3 : 2;
}

const band: ViewStyle = { width: '100%', maxWidth: MaxContentWidth, alignSelf: 'center' };
const formPage: ViewStyle = {
  padding: LayoutSpacing.pageGutter,
  gap: Space.lg,
  width: '100%',
  maxWidth: FormContentWidth,
  alignSelf: 'center',
};
const row: ViewStyle = { flexDirection: 'row', alignItems: 'center' };
const wrap: ViewStyle = { flexDirection: 'row', flexWrap: 'wrap' };
const textColumn: ViewStyle = { flex: 1, minWidth: 0 };
const fill: ViewStyle = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 };
const centre: ViewStyle = { alignItems: 'center', justifyContent: 'center' };

export const Layout = {
  formPage,
  formPageGrow: { ...formPage, flexGrow: 1 },
  contentWidth: { ...band, flex: 1 },
  contentBand: band,
  contentPageGrow: {
    ...band,
    flexGrow: 1,
    padding: LayoutSpacing.pageGutter,
    gap: Space.lg,
  },
  row1: { ...row, gap: Space.xs },
  row2: { ...row, gap: Space.sm },
  row3: { ...row, gap: Space.lg },
  rowBetween: { ...row, justifyContent: 'space-between' },
  wrap1: { ...wrap, gap: Space.xs },
  wrap2: { ...wrap, gap: Space.sm },
  textColumn: { ...textColumn, gap: Space.hair },
  textColumnLoose: { ...textColumn, gap: Space.xs },
  fill,
  fillCentered: { ...fill, ...centre },
  centered: { flex: 1, ...centre },
  cardBody: { alignItems: 'flex-start', gap: Space.sm, padding: Space.lg },
} as const satisfies Record<string, ViewStyle>;
