const START = 0xd8;
/** Tables, comments and what programs add. Anything else before the picture is no app's photo. */
const isSkipped = (marker: number) =>
  [0xc4, 0xdb, 0xdd, 0xfe].includes(marker) || (marker >= 0xe0 && marker <= 0xef);
const isFrame = (marker: number) => marker >= 0xc0 && marker <= 0xc2;

/** Width and height from the beginning of a JPEG; null when it isn't one. */
export function readJpegSize(bytes: Uint8Array): [width: number, height: number] | null {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (bytes[0] !== 0xff || bytes[1] !== START) return null;
  let position = 2;
  while (position + 9 <= bytes.length && bytes[position] === 0xff) {
    const marker = bytes[position + 1]!;
    if (isFrame(marker)) return [view.getUint16(position + 7), view.getUint16(position + 5)];
    const length = view.getUint16(position + 2);
    if (!isSkipped(marker) || length < 2) return null;
    position += 2 + length;
  }
  return null;
}
