// Pixels of the file, from its upper left corner.

export const POSTER_WIDTH = 1080;
export const POSTER_HEIGHT = 1620;
export const GUTTER = 64;
export const CONTENT_WIDTH = POSTER_WIDTH - 2 * GUTTER;
export const CONTENT_RIGHT = POSTER_WIDTH - GUTTER;

export const PosterLayout = {
  band: {
    height: 176,
    holeWidth: 208,
    holeHeight: 34,
    holeTop: 28,
    wordmarkHeight: 68,
    wordmarkTop: 78,
    toothRadius: 16,
  },
  identity: {
    top: 208,
    avatar: 80,
    sellerWidth: 480,
    priceLeft: 568,
    priceTop: 190,
    secondaryTop: 292,
    secondaryHeight: 36,
    secondaryGap: 6,
  },
  title: { top: 336, maxLines: 2 },
  photo: { top: 456, height: 796, radius: 28 },
  divider: { top: 1288 },
  footer: { top: 1320, plate: 236, plateRadius: 24, code: 180, codeLogo: 56, stepGap: 12 },
} as const;

export const PosterType = {
  bandLabel: 22,
  bandDate: 28,
  price: 76,
  strikePrice: 28,
  badge: 24,
  title: 46,
  sellerName: 30,
  sellerMeta: 24,
  scanTitle: 28,
  scanStep: 24,
  sold: 60,
} as const;

/** The card looks the same whatever the app's theme. */
export const PosterColors = {
  paper: '#FCFAF7',
  ink: '#292827',
  inkMuted: '#676563',
  band: '#FF3C14',
  onBand: '#FFFFFF',
  bandMuted: 'rgba(255,255,255,0.72)',
  price: '#FF3C14',
  hairline: '#E4DDD3',
  badge: '#FDF1D8',
  onBadge: '#8A6318',
  soldScrim: 'rgba(51,36,26,0.48)',
  onSold: '#FFFFFF',
  codePlate: '#FFFFFF',
  avatarFallback: '#EAEEE0',
  onAvatarFallback: '#4E5C36',
  photoWell: '#EFEAE4',
} as const;
