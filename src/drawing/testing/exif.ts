/** A JPEG that says which way its camera was held, from 1 (upright) to 8. */
export function withOrientation(jpeg: Uint8Array, orientation: number) {
  const tiff = [
    ...[0x49, 0x49, 0x2a, 0, 8, 0, 0, 0],
    ...[1, 0, 0x12, 0x01, 3, 0, 1, 0, 0, 0, orientation, 0, 0, 0],
    ...[0, 0, 0, 0],
  ];
  const exif = [0x45, 0x78, 0x69, 0x66, 0, 0, ...tiff];
  const length = exif.length + 2;
  const segment = [0xff, 0xe1, length >> 8, length & 0xff, ...exif];
  return Uint8Array.from([...jpeg.subarray(0, 2), ...segment, ...jpeg.subarray(2)]);
}

/** Where the file keeps what is seen at (x, y), as a matrix for a picture of this size. */
export function storedMatrix(orientation: number, width: number, height: number) {
  const matrices: Record<number, number[]> = {
    1: [1, 0, 0, 0, 1, 0],
    2: [-1, 0, width, 0, 1, 0],
    3: [-1, 0, width, 0, -1, height],
    4: [1, 0, 0, 0, -1, height],
    5: [0, 1, 0, 1, 0, 0],
    6: [0, 1, 0, -1, 0, width],
    7: [0, -1, height, -1, 0, width],
    8: [0, -1, height, 1, 0, 0],
  };
  return [...matrices[orientation]!, 0, 0, 1];
}
