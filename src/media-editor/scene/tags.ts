import { rotatePoint, turnPoint, type Point, type Rect, type Size } from './geometry';
import { baseSize, cropRect, type EditorScene, type TagLayer, type TagSide } from './scene';
import {
  fromPicturePoint,
  straightenTransform,
  toPicturePoint,
  uprightRotation,
} from './straighten';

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
  const dot = turnPoint({ x: tag.side === 'left' ? distance : -distance, y: 0 }, tag.rotation);
  return { x: tag.x + dot.x, y: tag.y + dot.y };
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

/** The tag upright with its dot on the anchor, kept inside what is seen of the photo. */
export function anchorTag(
  scene: EditorScene,
  tag: TagLayer,
  anchor: Point,
  measure: MeasureTagText,
): TagLayer {
  // The crop lies on the straightened picture, where the tag is larger and somewhere else.
  const seen = { ...tag, size: tag.size * straightenTransform(scene).scale };
  const place = toPicturePoint(scene, anchor);
  const { side, ...center } = placeTag(seen, place, cropRect(scene), measure);
  const rotation = uprightRotation(scene);
  return { ...tag, side, ...fromPicturePoint(scene, center), rotation };
}

/** The tag after quarter turns: upright, on the same point of the photo. */
export function rotateTagAnchor(
  scene: EditorScene,
  tag: TagLayer,
  quarters: number,
  measure: MeasureTagText,
): TagLayer {
  const anchor = rotatePoint(tagAnchorPoint(tag, measure), baseSize(scene), quarters);
  const turned = { ...scene, rotation: scene.rotation + quarters, crop: null };
  return anchorTag(turned, tag, anchor, measure);
}
