import type { SkCanvas, SkParagraph, SkParagraphBuilder } from '@shopify/react-native-skia';

import type { EmojiLook } from './emoji-image';

/** Adds what somebody typed; phones find the glyphs that the app's own fonts lack. */
export function addTypedText(builder: SkParagraphBuilder, text: string, _size: number) {
  return builder.addText(text);
}

/** Draws the emojis that are not in the paragraph itself. */
export function drawTypedEmojis(
  _canvas: SkCanvas,
  _paragraph: SkParagraph,
  _text: string,
  _x: number,
  _y: number,
  _look?: EmojiLook,
) {}
