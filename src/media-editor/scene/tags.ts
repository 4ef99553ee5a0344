import { rotatePoint, type Point, type Rect, type Size } from './geometry';
import { cropRect, isStraightened, type EditorScene, type TagLayer, type TagSide } from './scene';
import { fromPicturePoint, straightenTransform, toPicturePoint } from './straighten';

/** Proportions of a tag, as multiples of its size. */
export const TAG = {
  font: 0.62,
  tracking: 0.012,
  /** Estimated width of one character. */
  advance: 0.42,
  /** Height of the label's plate. */
  plate: 1.14,
  padding: 0.55,
  /** Radius of the dot that marks the labelled point. */
  dot: 0.13,
  /** Room for the dot and its line before the plate. */
  leader: 0.7,
  hairline: 0.045,
} as const;

const PLATE_MIN_WIDTH = 2.2;
const PLATE_MARGIN = 1.28;

export type MeasureTagText = (text: string, size: number) => number;

export const estimateTagText: MeasureTagText = (text, size) => text.length * size * TAG.advance;

export function measureTag({ text, size }: TagLayer, measure: MeasureTagText): Size {
  const label = measure(text, size);
  const plate = Math.max(PLATE_MIN_WIDTH * size, label + 2 * TAG.padding * size);
  return { width: TAG.leader * size + plate, height: TAG.plate * size * PLATE_MARGIN };
}

/** From the tag's centre to the centre of its dot. */
function dotDistance(tag: TagLayer, width: number) {
  return width / 2 - TAG.dot * tag.size;
}

/** The point that the tag labels. */
export function tagAnchorPoint(tag: TagLayer, measure: MeasureTagText): Point {
  const distance = dotDistance(tag, measureTag(tag, measure).width);
  return { x: tag.side === 'left' ? tag.x + distance : tag.x - distance, y: tag.y };
}

/** Puts the tag's dot on the anchor, with the plate on the side that has room for it. */
export function placeTag(
  tag: TagLayer,
  anchor: Point,
  bounds: Rect,
  measure: MeasureTagText,
): { x: number; y: number; side: TagSide } {
  const { width, height } = measureTag(tag, measure);
  const distance = dotDistance(tag, width);
  const roomRight = bounds.x + bounds.width - anchor.x;
  const roomLeft = anchor.x - bounds.x;
  const side = roomRight >= width - TAG.dot * tag.size || roomRight >= roomLeft ? 'right' : 'left';
  const beside = side === 'right' ? anchor.x + distance : anchor.x - distance;
  const top = bounds.y + height / 2;
  const bottom = bounds.y + bounds.height - height / 2;
  return {
    x: width >= bounds.width ? bounds.x + width / 2 : beside,
    y: Math.max(top, Math.min(bottom, anchor.y)),
    side,
  };
}

/** The tag with its dot on the anchor, kept inside what is seen of the photo. */
export function anchorTag(
  scene: EditorScene,
  tag: TagLayer,
  anchor: Point,
  measure: MeasureTagText,
): TagLayer {
  const crop = cropRect(scene);
  if (!isStraightened(scene)) return { ...tag, ...placeTag(tag, anchor, crop, measure) };
  // The crop lies on the straightened picture, where the tag is larger and somewhere else.
  const seen = { ...tag, size: tag.size * straightenTransform(scene).scale };
  const placed = { ...seen, ...placeTag(seen, toPicturePoint(scene, anchor), crop, measure) };
  const dot = fromPicturePoint(scene, tagAnchorPoint(placed, measure));
  const distance = dotDistance(tag, measureTag(tag, measure).width);
  const { side } = placed;
  return { ...tag, side, x: side === 'left' ? dot.x - distance : dot.x + distance, y: dot.y };
}

/** The tag after quarter turns: upright, on the same point of the photo. */
export function rotateTagAnchor(
  tag: TagLayer,
  size: Size,
  quarters: number,
  measure: MeasureTagText,
): TagLayer {
  const anchor = rotatePoint(tagAnchorPoint(tag, measure), size, quarters);
  const turned = quarters % 2 === 0 ? size : { width: size.height, height: size.width };
  const upright = { ...tag, rotation: 0 };
  return {
    ...upright,
    ...placeTag(upright, anchor, { x: 0, y: 0, ...turned }, measure),
  };
}
