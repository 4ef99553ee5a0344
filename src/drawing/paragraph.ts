import {
  Skia,
  type SkParagraph,
  type SkParagraphStyle,
  type SkTextStyle,
} from '@shopify/react-native-skia';

import { SANS_FAMILY, type DrawingFonts } from './fonts';
import { addTypedText } from './typed-text';

/** A text, in the sans unless it names a family, not laid out yet. The caller owns the paragraph. */
export function makeParagraph(
  text: string,
  lines: SkParagraphStyle,
  letters: SkTextStyle & { fontSize: number },
  fonts: DrawingFonts,
): SkParagraph {
  const builder = Skia.ParagraphBuilder.Make(lines, fonts);
  try {
    builder.pushStyle({ fontFamilies: [SANS_FAMILY], ...letters });
    return addTypedText(builder, text, letters.fontSize, letters.fontStyle?.weight ?? 400).build();
  } finally {
    // Whatever its type says, a builder on a phone has no such method and is collected instead.
    builder.dispose?.();
  }
}

/** Lays a text out with all the room it wants, and gives the width that it takes. */
export function naturalWidth(paragraph: SkParagraph) {
  paragraph.layout(1e5);
  return Math.ceil(paragraph.getLongestLine());
}
