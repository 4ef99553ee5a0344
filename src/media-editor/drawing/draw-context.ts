import type { SkImage, SkTypefaceFontProvider } from '@shopify/react-native-skia';

import type { BadgeId } from '../catalogue';

export type EditorFonts = SkTypefaceFontProvider;

/** What drawing needs besides the scene. */
export interface DrawContext {
  photo: SkImage;
  /** Drawn in place of the photo on the screen, which shows far fewer pixels than a file holds. */
  screenPhoto?: SkImage;
  /** Pixelated copies of the photo by the side of their cells. */
  mosaics?: ReadonlyMap<number, SkImage>;
  /** None while they load: texts, tags and badge labels are then not drawn. */
  fonts: EditorFonts | null;
  badgeLabels?: Partial<Record<BadgeId, string>>;
}
