import {
  PlaceholderAlignment,
  TextBaseline,
  type SkCanvas,
  type SkParagraph,
  type SkParagraphBuilder,
} from '@shopify/react-native-skia';

import { drawEmoji, type EmojiLook } from './emoji-image';

const EMOJI =
  /(\p{Regional_Indicator}{2}|[0-9#*]\uFE0F?\u20E3|(?![©®™])\p{Extended_Pictographic}\uFE0F?\p{Emoji_Modifier}?(?:\u200D\p{Extended_Pictographic}\uFE0F?\p{Emoji_Modifier}?)*)/u;

const WIDTH = 1.2;
const ASCENT = 0.95;

/**
 * Adds what somebody typed. In browsers the drawing library has no font with emojis, so they are
 * left out of the text and drawn into the room kept for them.
 */
export function addTypedText(builder: SkParagraphBuilder, text: string, size: number) {
  text.split(EMOJI).forEach((part, index) => {
    if (index % 2 === 0) {
      if (part) builder.addText(part);
      return;
    }
    builder.addPlaceholder(
      WIDTH * size,
      WIDTH * size,
      PlaceholderAlignment.Baseline,
      TextBaseline.Alphabetic,
      ASCENT * size,
    );
  });
  return builder;
}

/** Draws the emojis of a paragraph that was painted at this place. */
export function drawTypedEmojis(
  canvas: SkCanvas,
  paragraph: SkParagraph,
  text: string,
  x: number,
  y: number,
  look?: EmojiLook,
) {
  const emojis = text.split(EMOJI).filter((_, index) => index % 2 === 1);
  if (!emojis.length) return;
  paragraph.getRectsForPlaceholders().forEach(({ rect }, index) => {
    const box = { x: x + rect.x, y: y + rect.y, width: rect.width, height: rect.height };
    drawEmoji(canvas, emojis[index] ?? '', box, look);
  });
}
