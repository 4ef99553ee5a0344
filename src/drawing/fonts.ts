import { Skia, type SkTypeface, type SkTypefaceFontProvider } from '@shopify/react-native-skia';

import { assetUri } from './assets';
import { readImageBytes } from './image-bytes';
import { loadOnce } from './load-once';

export type DrawingFonts = SkTypefaceFontProvider;

export const SANS_FAMILY = 'Inter';
export const SERIF_FAMILY = 'Fraunces';

const FACES: [family: string, file: number][] = [
  [SANS_FAMILY, require('@assets/fonts/Inter_400Regular.ttf')],
  [SANS_FAMILY, require('@assets/fonts/Inter_700Bold.ttf')],
  [SERIF_FAMILY, require('@assets/fonts/Fraunces_700Bold.ttf')],
];

let typefaces: SkTypeface[] = [];

/** Whether none of the app's own typefaces has the letter. */
export const isForeignLetter = (letter: string) =>
  typefaces.length > 0 && typefaces.every((typeface) => !typeface.getGlyphIDs(letter)[0]);

/** The sans in regular and bold, and the serif in bold. */
export const loadFonts = loadOnce(async (): Promise<DrawingFonts> => {
  const files = await Promise.all(FACES.map(([, file]) => assetUri(file).then(readImageBytes)));
  const fonts = Skia.TypefaceFontProvider.Make();
  typefaces = FACES.map(([family], index) => {
    const typeface = Skia.Typeface.MakeFreeTypeFaceFromData(Skia.Data.fromBytes(files[index]!));
    if (!typeface) throw new Error('unreadable font');
    fonts.registerFont(typeface, family);
    return typeface;
  });
  return fonts;
});
