/** The colours of one meaning: a strong fill, a pale fill, what stands on each, and an outline. */
type ToneSwatch = Readonly<{
  solid: string;
  on: string;
  soft: string;
  onSoft: string;
  line: string;
}>;

export type ToneName = 'brand' | 'success' | 'warning' | 'danger' | 'info' | 'neutral';

/** The disc and the glyph of a family of categories. */
type AisleSwatch = Readonly<{ soft: string; onSoft: string }>;

export type AisleName = 'pizarra' | 'ambar' | 'ciruela' | 'salvia' | 'indigo' | 'jade' | 'piedra';

type PerScheme<Name extends string, Swatch> = Record<'light' | 'dark', Record<Name, Swatch>>;

export const Tones: PerScheme<ToneName, ToneSwatch> = {
  light: {
    brand: { solid: '#E02F0B', on: '#FFFFFF', soft: '#FBE3DC', onSoft: '#AB2007', line: '#FF3C14' },
    success: {
      solid: '#4E6B36',
      on: '#FFFFFF',
      soft: '#EAEEE0',
      onSoft: '#4E5C36',
      line: '#7C8A5E',
    },
    warning: {
      solid: '#8A6516',
      on: '#FFFFFF',
      soft: '#FDF1D8',
      onSoft: '#8A6318',
      line: '#B8891F',
    },
    danger: {
      solid: '#B02430',
      on: '#FFFFFF',
      soft: '#F9E3E4',
      onSoft: '#96202B',
      line: '#B02430',
    },
    info: { solid: '#2E6389', on: '#FFFFFF', soft: '#E6EDF3', onSoft: '#2F5F80', line: '#4E86AF' },
    neutral: {
      solid: '#292827',
      on: '#FFFFFF',
      soft: '#F3EFEA',
      onSoft: '#676563',
      line: '#E7E2DB',
    },
  },
  dark: {
    brand: { solid: '#EE4F2F', on: '#200B04', soft: '#44160F', onSoft: '#F58A72', line: '#EE4F2F' },
    success: {
      solid: '#8B9A6B',
      on: '#12160C',
      soft: '#232819',
      onSoft: '#B9C79A',
      line: '#8B9A6B',
    },
    warning: {
      solid: '#F5C86A',
      on: '#2A1D05',
      soft: '#3B2E11',
      onSoft: '#F0CE85',
      line: '#F5C86A',
    },
    danger: {
      solid: '#F87171',
      on: '#2A0A0C',
      soft: '#3A1518',
      onSoft: '#F3A2A5',
      line: '#F87171',
    },
    info: { solid: '#7FB3D5', on: '#0B1A24', soft: '#16242E', onSoft: '#93C2E0', line: '#7FB3D5' },
    neutral: {
      solid: '#F2F0EE',
      on: '#171210',
      soft: '#292219',
      onSoft: '#AAA6A2',
      line: '#2C2520',
    },
  },
};

export const AisleTones: PerScheme<AisleName, AisleSwatch> = {
  light: {
    pizarra: { soft: '#E6EDF3', onSoft: '#3E6E92' },
    ambar: { soft: '#F7EFE3', onSoft: '#87662D' },
    ciruela: { soft: '#F3E6EE', onSoft: '#964077' },
    salvia: { soft: '#EFF3E6', onSoft: '#5E7432' },
    indigo: { soft: '#E9E7F2', onSoft: '#4D4294' },
    jade: { soft: '#E7F3EF', onSoft: '#337861' },
    piedra: { soft: '#F3EFEA', onSoft: '#676563' },
  },
  dark: {
    pizarra: { soft: '#17242E', onSoft: '#7FB3D5' },
    ambar: { soft: '#302615', onSoft: '#C79E57' },
    ciruela: { soft: '#2E1726', onSoft: '#C06CA1' },
    salvia: { soft: '#262E17', onSoft: '#9EBC62' },
    indigo: { soft: '#1B182D', onSoft: '#948BD0' },
    jade: { soft: '#172D26', onSoft: '#62BC9E' },
    piedra: { soft: '#292219', onSoft: '#AAA6A2' },
  },
};
