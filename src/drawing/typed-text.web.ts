import {
  PlaceholderAlignment,
  TextBaseline,
  type SkCanvas,
  type SkParagraph,
  type SkParagraphBuilder,
} from '@shopify/react-native-skia';

import { browserLettersWidth, drawLettersWithBrowser } from './browser-letters.web';
import { drawEmoji, drawGlyphImage } from './emoji-image';
import { isForeignLetter } from './fonts';
import type { TypedLook } from './typed-text';

const EMOJI =
  /(\p{Regional_Indicator}{2}|[0-9#*]\uFE0F?\u20E3|(?![©®™])\p{Extended_Pictographic}\uFE0F?\p{Emoji_Modifier}?(?:\u200D\p{Extended_Pictographic}\uFE0F?\p{Emoji_Modifier}?)*)/u;

/** A line may break between any two of these. */
const IDEOGRAPH = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u;
const JOINED = /[\p{Mark}\u200C\u200D]/u;

const HEIGHT = 1.2;
const ASCENT = 0.95;
const MAX_LETTERS_PX = 256;

type Piece = { text: string; kind: 'own' | 'foreign' | 'emoji' };

function splitLetters(text: string) {
  const pieces: Piece[] = [];
  for (const letter of text) {
    const last = pieces.at(-1);
    const kind = letter.trim() && isForeignLetter(letter) ? 'foreign' : 'own';
    const joins =
      last &&
      (JOINED.test(letter) ||
        (last.kind === kind && (kind === 'own' || !IDEOGRAPH.test(last.text + letter))));
    if (joins) last.text += letter;
    else pieces.push({ text: letter, kind });
  }
  return pieces;
}

const piecesOf = (text: string) =>
  text
    .split(EMOJI)
    .flatMap((part, index): Piece[] =>
      index % 2 === 1 ? [{ text: part, kind: 'emoji' }] : splitLetters(part),
    );

/**
 * Adds what somebody typed. In browsers the drawing library has only the app's own fonts, so emojis
 * and the letters of other scripts are left out of the text and drawn into the room kept for them.
 */
export function addTypedText(
  builder: SkParagraphBuilder,
  text: string,
  size: number,
  weight: number,
) {
  for (const piece of piecesOf(text)) {
    if (piece.kind === 'own') {
      builder.addText(piece.text);
      continue;
    }
    const width = piece.kind === 'emoji' ? HEIGHT : browserLettersWidth(piece.text, weight);
    builder.addPlaceholder(
      width * size,
      HEIGHT * size,
      PlaceholderAlignment.Baseline,
      TextBaseline.Alphabetic,
      ASCENT * size,
    );
  }
  return builder;
}

/** Draws what was left out of a paragraph that was painted at this place. */
export function drawLeftOut(
  canvas: SkCanvas,
  paragraph: SkParagraph,
  text: string,
  x: number,
  y: number,
  { opacity, color = '#FFFFFF', weight = 400, isOutline }: TypedLook = {},
) {
  const leftOut = piecesOf(text).filter(({ kind }) => kind !== 'own');
  if (!leftOut.length) return;
  paragraph.getRectsForPlaceholders().forEach(({ rect }, index) => {
    const piece = leftOut[index];
    if (!piece) return;
    const box = { x: x + rect.x, y: y + rect.y, width: rect.width, height: rect.height };
    if (piece.kind === 'emoji') {
      if (!isOutline) drawEmoji(canvas, piece.text, box, { opacity, color });
      return;
    }
    // Reduced by more than two, letters would get ragged edges.
    const height = Math.min(MAX_LETTERS_PX, 2 ** Math.ceil(Math.log2(box.height)));
    const area = {
      width: Math.max(1, Math.ceil((height * box.width) / box.height)),
      height,
      baseline: (height * ASCENT) / HEIGHT,
    };
    const letters = { size: height / HEIGHT, weight, color };
    const make = () => drawLettersWithBrowser(piece.text, area, letters);
    drawGlyphImage(canvas, [piece.text, height, weight, color].join(), make, box, opacity);
  });
}
