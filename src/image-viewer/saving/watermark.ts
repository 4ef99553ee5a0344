import { Skia, type SkCanvas, type SkImage, type SkRect } from '@shopify/react-native-skia';

import { assetUri, WORDMARK } from '@/drawing/assets';
import { writeCacheFile } from '@/drawing/cache-files';
import { decodeImage } from '@/drawing/decode-image';
import { loadFonts, type DrawingFonts } from '@/drawing/fonts';
import { MIME_BY_FORMAT, type ImageFormatName } from '@/drawing/image-format';
import { loadOnce } from '@/drawing/load-once';
import { using } from '@/drawing/paint';
import { makeParagraph, naturalWidth } from '@/drawing/paragraph';
import { encodeImage, renderImage } from '@/drawing/render';
import { drawImageSmoothly } from '@/drawing/resample';
import { drawLeftOut } from '@/drawing/typed-text';

import { watermarkedImageFilename, type ImageFile } from './image-names';
import {
  imageWatermarkLabel,
  imageWatermarkLayout,
  imageWatermarkShadow,
  MIN_LABEL_SIZE,
} from './watermark-layout';

const IMAGE_WATERMARK_SHADOW = 'rgba(20, 16, 13, 0.65)';
const QUALITY = 0.94;

const KEPT_FORMATS: Record<string, ImageFormatName> = { 'image/png': 'png', 'image/webp': 'webp' };

type Label = { text: string; fonts: DrawingFonts };

const loadWordmark = loadOnce(async () => decodeImage(await assetUri(WORDMARK)));

/** Ends at the box's lower right corner; a long name shrinks once, and then runs out to the left. */
function drawLabel(canvas: SkCanvas, { text, fonts }: Label, box: SkRect & { fontSize: number }) {
  const line = (fontSize: number) =>
    makeParagraph(
      text,
      { maxLines: 1 },
      { fontSize, color: Skia.Color('#FFFFFF'), fontStyle: { weight: 700 } },
      fonts,
    );
  const fitting = Math.floor((box.fontSize * box.width) / using(line(box.fontSize), naturalWidth));
  using(line(Math.min(box.fontSize, Math.max(MIN_LABEL_SIZE, fitting))), (paragraph) => {
    const x = box.x + box.width - naturalWidth(paragraph);
    const y = box.y + box.height - paragraph.getHeight();
    paragraph.paint(canvas, x, y);
    drawLeftOut(canvas, paragraph, text, x, y, { weight: 700 });
  });
}

function drawWatermark(canvas: SkCanvas, photo: SkImage, wordmark: SkImage, label: Label | null) {
  const box = imageWatermarkLayout(photo.width(), photo.height(), label !== null);
  const { blur, offsetY } = imageWatermarkShadow(box.height);
  const color = Skia.Color(IMAGE_WATERMARK_SHADOW);
  const top = box.y - 3 * blur;

  using(Skia.ImageFilter.MakeDropShadow(0, offsetY, blur, blur, color), (shadow) =>
    using(Skia.Paint(), (paint) => {
      paint.setImageFilter(shadow);
      // Blurring the whole photo's area would take longer than everything else together.
      canvas.saveLayer(paint, Skia.XYWHRect(0, top, photo.width(), photo.height() - top));
      drawImageSmoothly(canvas, wordmark, box);
      if (label && box.label) drawLabel(canvas, label, box.label);
      canvas.restore();
    }),
  );
}

/** A copy of the image, at its full size, with the wordmark and a name in its corner. */
export async function addImageWatermark(file: ImageFile, name?: string | null): Promise<ImageFile> {
  const text = imageWatermarkLabel(name);
  const [wordmark, label] = await Promise.all([
    loadWordmark(),
    text === null ? null : loadFonts().then((fonts) => ({ text, fonts })),
  ]);
  const stamped = using(await decodeImage(file.uri), (photo) =>
    renderImage({ width: photo.width(), height: photo.height() }, (canvas) => {
      canvas.drawImage(photo, 0, 0);
      drawWatermark(canvas, photo, wordmark, label);
    }),
  );
  const { bytes, format } = using(stamped, () =>
    encodeImage(stamped, QUALITY, KEPT_FORMATS[file.mimeType] ?? 'jpeg'),
  );
  const filename = `${Date.now()}-${watermarkedImageFilename(file.name, format)}`;
  const mimeType = MIME_BY_FORMAT[format];
  return {
    uri: writeCacheFile('image-watermarks', filename, bytes, mimeType),
    name: filename,
    mimeType,
  };
}
