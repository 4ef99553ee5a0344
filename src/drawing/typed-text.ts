import type { SkCanvas, SkParagraph, SkParagraphBuilder } from '@shopify/react-native-skia';

import type { EmojiLook } from './emoji-image';

/** An outline goes round letters, but not round emojis. */
export type TypedLook = EmojiLook & { weight?: number; isOutline?: boolean };

/** Adds what somebody typed; phones find the glyphs that the app's own fonts lack. */
export function addTypedText(
  builder: SkParagraphBuilder,
  text: string,
  _size: number,
  _weight: number,
) {
  return builder.addText(text);
}

/** Draws what is not in the paragraph itself. */
export function drawLeftOut(
  _canvas: SkCanvas,
  _paragraph: SkParagraph,
  _text: string,
  _x: number,
  _y: number,
  _look?: TypedLook,
) {}
