/** What a photo is made into. Only a cropped one is ever enlarged. */
export type PhotoShape =
  { longestSide: number } | { widest: number } | { aspectRatio: number; width: number };

type Size = { width: number; height: number };

export type PhotoFrame = Size & {
  /** The part of the photo that stays, in the photo's own pixels. */
  crop: Size & { originX: number; originY: number };
};

function cropTo(aspectRatio: number, { width, height }: Size) {
  const isTooWide = width / height > aspectRatio;
  const cropped = {
    width: isTooWide ? Math.round(height * aspectRatio) : width,
    height: isTooWide ? height : Math.round(width / aspectRatio),
  };
  return {
    ...cropped,
    originX: Math.round((width - cropped.width) / 2),
    originY: Math.round((height - cropped.height) / 2),
  };
}

function scaleFor(shape: PhotoShape, crop: Size) {
  if ('aspectRatio' in shape) return shape.width / crop.width;
  if ('widest' in shape) return Math.min(1, shape.widest / crop.width);
  return Math.min(1, shape.longestSide / Math.max(crop.width, crop.height));
}

export function framePhoto(size: Size, shape: PhotoShape): PhotoFrame {
  const crop =
    'aspectRatio' in shape
      ? cropTo(shape.aspectRatio, size)
      : { originX: 0, originY: 0, width: size.width, height: size.height };
  const scale = scaleFor(shape, crop);
  return {
    crop,
    width: Math.max(1, Math.round(crop.width * scale)),
    height: Math.max(1, Math.round(crop.height * scale)),
  };
}
