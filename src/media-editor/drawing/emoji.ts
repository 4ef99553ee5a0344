import { Skia, TextAlign, type SkImage } from '@shopify/react-native-skia';

import { EditorColors } from '../editor-theme';
import { using } from './paint';
import { renderPicture } from './render';

/** The glyph in the system's own emoji font, as a square image; null when that fails. */
export function rasterizeEmoji(glyph: string, side: number): SkImage | null {
  try {
    const style = { textAlign: TextAlign.Center, maxLines: 1 };
    const paragraph = using(Skia.ParagraphBuilder.Make(style), (builder) =>
      builder
        .pushStyle({
          color: Skia.Color(EditorColors.onPhoto),
          fontFamilies: ['sans-serif'],
          fontSize: 0.82 * side,
        })
        .addText(glyph)
        .build(),
    );
    return using(paragraph, () => {
      paragraph.layout(side);
      const height = paragraph.getHeight();
      if (!Number.isFinite(height) || height <= 0) return null;
      const recorder = Skia.PictureRecorder();
      const picture = using(recorder, () => {
        const canvas = recorder.beginRecording(Skia.XYWHRect(0, 0, side, side));
        paragraph.paint(canvas, 0, (side - height) / 2);
        return recorder.finishRecordingAsPicture();
      });
      return using(picture, () =>
        using(renderPicture(picture, { width: side, height: side }), (image) =>
          image.makeNonTextureImage(),
        ),
      );
    });
  } catch {
    return null;
  }
}
