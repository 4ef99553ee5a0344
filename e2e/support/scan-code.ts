import { readFileSync } from 'node:fs';

import jsQR from 'jsqr';
import sharp from 'sharp';
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader';

// It would fetch this file from the web.
const wasmBinary = readFileSync(require.resolve('zxing-wasm/reader/zxing_reader.wasm'));
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasmBinary).buffer } });

/** What each of two readers finds in the QR code of a picture. */
export async function scanCode(file: Buffer) {
  const { data, info } = await sharp(file)
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  const { width, height } = info;
  const pixels = new Uint8ClampedArray(data);
  // As a camera sees a small picture: its own pixels are far finer.
  const seen = await sharp(file).resize(1080).png().toBuffer();
  const [found] = await readBarcodes(new Uint8Array(seen));
  return [jsQR(pixels, width, height)?.data, found?.text];
}
