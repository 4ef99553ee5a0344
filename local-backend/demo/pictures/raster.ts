/** Pixels in rows, four bytes each. */
export type Raster = { data: Uint8Array; width: number; height: number };

/**
 * The tag is left open so that users can add a size and a viewBox; they must close it themselves.
 */
export const SVG =
  '<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"';

/** Cuts away the empty border. */
export function trimmed({ data, width, height }: Raster): Raster {
  // The limits start inside out, so the first visible pixel sets them all. Alpha below 12 counts
  // as empty.
  let [left, top, right, bottom] = [width, height, 0, 0];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (data[(y * width + x) * 4 + 3]! < 12) continue;
      if (x < left) left = x;
      if (x > right) right = x;
      if (y < top) top = y;
      if (y > bottom) bottom = y;
    }
  }
  // Right and bottom are the last visible pixels themselves, hence the + 1.
  return part({ data, width, height }, left, top, right - left + 1, bottom - top + 1);
}

/**
 * Returns a copy, which can be changed without touching the source. The rectangle must lie within
 * the source, as nothing is clipped here.
 */
export function part(from: Raster, left: number, top: number, width: number, height: number) {
  const data = new Uint8Array(width * height * 4);
  for (let y = 0; y < height; y++) {
    const start = ((top + y) * from.width + left) * 4;
    data.set(from.data.subarray(start, start + width * 4), y * width * 4);
  }
  return { data, width, height };
}

/** Lays an object over a picture; what sticks out is lost. */
export function paste(onto: Raster, object: Raster, x: number, y: number) {
  // With x = -30 the first 30 columns are skipped.
  const firstX = Math.max(0, -x);
  const lastX = Math.min(object.width, onto.width - x);
  const lastY = Math.min(object.height, onto.height - y);
  for (let row = Math.max(0, -y); row < lastY; row++) {
    let from = (row * object.width + firstX) * 4;
    let to = ((y + row) * onto.width + x + firstX) * 4;
    for (let column = firstX; column < lastX; column++, from += 4, to += 4) {
      const alpha = object.data[from + 3]!;
      if (alpha === 0) continue;
      const rest = 255 - alpha;
      for (let band = 0; band < 3; band++) {
        // Adding 127 rounds to the nearest value, since storing into bytes cuts off fractions. The
        // alpha of the lower picture stays as it is.
        onto.data[to + band] =
          (object.data[from + band]! * alpha + onto.data[to + band]! * rest + 127) / 255;
      }
    }
  }
}

/**
 * Shadows are computed on a coarse grid with one cell for 8 by 8 pixels, as blurring hides the
 * difference.
 */
const CELL = 8;
/**
 * Empty cells around the outline give the blur room: two passes with a radius of 2 spread it by 4
 * cells.
 */
const MARGIN = 8;

type ShadowShape = { x: number; y: number; height: number; blur: number; strength: number };

/** Darkens where an object keeps the light away: its outline, squashed to a height and blurred. */
export function pasteShadow(onto: Raster, object: Raster, shape: ShadowShape) {
  const width = Math.ceil(object.width / CELL) + 2 * MARGIN;
  const height = Math.ceil(shape.height / CELL) + 2 * MARGIN;
  let mask = new Float32Array(width * height);
  for (let y = MARGIN; y < height - MARGIN; y++) {
    // Squashes the object: the rows of the shadow are spread over its full height, while its width
    // keeps its scale.
    const fromY = Math.floor(((y - MARGIN + 0.5) / (height - 2 * MARGIN)) * object.height);
    for (let x = MARGIN; x < width - MARGIN; x++) {
      // The last cell may reach past the object: 601 pixels need 76 cells, and the middle of the
      // last is at 604.
      const fromX = Math.min(Math.floor((x - MARGIN + 0.5) * CELL), object.width - 1);
      mask[y * width + x] = object.data[(fromY * object.width + fromX) * 4 + 3]! / 255;
    }
  }
  for (let pass = 0; pass < 2; pass++) {
    // First along the rows, then along the columns; the last two arguments swap roles.
    mask = blurred(mask, width, height, shape.blur, 1, width);
    mask = blurred(mask, width, height, shape.blur, width, 1);
  }
  const left = shape.x - MARGIN * CELL;
  const top = shape.y - MARGIN * CELL;
  // Stops one cell early, because the blend below also reads the next row and column.
  for (let y = Math.max(0, top); y < Math.min(onto.height, top + (height - 1) * CELL); y++) {
    const row = Math.floor((y - top) / CELL);
    const down = (y - top) / CELL - row;
    for (let x = Math.max(0, left); x < Math.min(onto.width, left + (width - 1) * CELL); x++) {
      const column = Math.floor((x - left) / CELL);
      const right = (x - left) / CELL - column;
      const at = row * width + column;
      // Blends the four nearest cells by distance, so that the grid does not show.
      const dark =
        (mask[at]! * (1 - right) + mask[at + 1]! * right) * (1 - down) +
        (mask[at + width]! * (1 - right) + mask[at + width + 1]! * right) * down;
      if (dark < 0.004) continue;
      const to = (y * onto.width + x) * 4;
      // Full dark at a strength of 0.45 keeps 0.55 of blue, but about 0.59 of green and 0.62 of
      // red.
      const keep = 1 - dark * shape.strength;
      // The remaining light is warm.
      onto.data[to] = onto.data[to]! * (keep + (1 - keep) * 0.16);
      onto.data[to + 1] = onto.data[to + 1]! * (keep + (1 - keep) * 0.08);
      onto.data[to + 2] = onto.data[to + 2]! * keep;
    }
  }
}

/** The mean of neighbours along one direction. */
function blurred(
  mask: Float32Array,
  width: number,
  height: number,
  radius: number,
  step: number,
  rowStep: number,
) {
  // A separate array is needed, as each mean reads neighbours that must still be unblurred.
  const result = new Float32Array(mask.length);
  const length = step === 1 ? width : height;
  const rows = step === 1 ? height : width;
  for (let row = 0; row < rows; row++) {
    for (let index = 0; index < length; index++) {
      let sum = 0;
      const to = Math.min(length - 1, index + radius);
      for (let near = Math.max(0, index - radius); near <= to; near++) {
        sum += mask[row * rowStep + near * step]!;
      }
      // Dividing by the full count even at the border treats everything outside as empty.
      result[row * rowStep + index * step] = sum / (2 * radius + 1);
    }
  }
  return result;
}
