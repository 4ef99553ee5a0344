import type { SkImage } from '@shopify/react-native-skia';

import type { DrawingFonts } from '@/drawing/fonts';

import type { BadgeId } from '../catalogue';

/** What drawing needs besides the scene. */
export interface DrawContext {
  photo: SkImage;
  /** Drawn in place of the photo on the screen, which shows far fewer pixels than a file holds. */
  screenPhoto?: SkImage;
  /** Pixels of the file being written for one pixel of the photo. */
  exportScale?: number;
  /** Pixelated copies of the photo by the side of their cells. */
  mosaics?: ReadonlyMap<number, SkImage>;
  /** None while they load: texts, tags and badge labels are then not drawn. */
  fonts: DrawingFonts | null;
  badgeLabels?: Partial<Record<BadgeId, string>>;
}
