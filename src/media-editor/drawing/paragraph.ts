import {
  Skia,
  type SkParagraph,
  type SkParagraphStyle,
  type SkTextStyle,
} from '@shopify/react-native-skia';

import type { EditorFonts } from './draw-context';
import { addTypedText } from './typed-text';

export const TEXT_FONT_FAMILY = 'Inter';

/** A text in the editor's font, not laid out yet. The caller owns the paragraph. */
export function makeParagraph(
  text: string,
  lines: SkParagraphStyle,
  letters: SkTextStyle & { fontSize: number },
  fonts: EditorFonts,
): SkParagraph {
  const builder = Skia.ParagraphBuilder.Make(lines, fonts);
  try {
    builder.pushStyle({ fontFamilies: [TEXT_FONT_FAMILY], ...letters });
    return addTypedText(builder, text, letters.fontSize).build();
  } finally {
    // Whatever its type says, a builder on a phone has no such method and is collected instead.
    builder.dispose?.();
  }
}
