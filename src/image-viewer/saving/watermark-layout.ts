import { clamp } from '@/ui/clamp';

const IMAGE_WATERMARK_ASPECT = 1531 / 448;
const MAX_LABEL_LENGTH = 40;
export const MIN_LABEL_SIZE = 10;

/** The name under the wordmark; null when there is none to speak of. */
export function imageWatermarkLabel(text?: string | null) {
  const letters = [...(text ?? '').trim().replace(/\s+/g, ' ')];
  return letters.slice(0, MAX_LABEL_LENGTH).join('') || null;
}

/** The wordmark's box in the lower right corner and the label's under it, in image pixels. */
export function imageWatermarkLayout(imageWidth: number, imageHeight: number, hasLabel = false) {
  const shortSide = Math.max(1, Math.min(imageWidth, imageHeight));
  const width = Math.round(Math.min(imageWidth * 0.4, clamp(shortSide * 0.2, 24, 290)));
  const height = Math.round(width / IMAGE_WATERMARK_ASPECT);
  const margin = Math.round(clamp(shortSide * 0.025, 6, 40));
  const fontSize = clamp(Math.round(shortSide * 0.021), MIN_LABEL_SIZE, 28);
  const labelHeight = hasLabel ? Math.round(fontSize * 1.2) : 0;
  const gap = hasLabel ? Math.max(3, Math.round(height * 0.04)) : 0;
  const x = imageWidth - margin - width;
  const y = imageHeight - margin - height - gap - labelHeight;
  const label = hasLabel ? { x, y: y + height + gap, width, height: labelHeight, fontSize } : null;
  return { x, y, width, height, label };
}

export const imageWatermarkShadow = (height: number) => ({
  blur: Math.max(2, Math.round(height * 0.04)),
  offsetY: Math.max(1, Math.round(height * 0.02)),
});
