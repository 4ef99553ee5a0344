import sharp, { type Sharp } from 'sharp';

import type { PhotoFile } from './editor';

export async function fileOf(image: Sharp, format: 'jpeg' | 'png' = 'jpeg'): Promise<PhotoFile> {
  const buffer = await image.toFormat(format, format === 'jpeg' ? { quality: 90 } : {}).toBuffer();
  return { name: `photo.${format}`, mimeType: `image/${format}`, buffer };
}

/** Shapes on a sheet of 100 by 100, stretched to the size. */
export function drawing(width: number, height: number, shapes: string) {
  const size = `width="${width}" height="${height}" viewBox="0 0 100 100"`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" ${size} preserveAspectRatio="none">${shapes}</svg>`;
  return sharp(Buffer.from(svg));
}

/** Red and green above, blue and yellow below. */
export const QUARTERS = `
  <path d="M0 0h50v50H0z" fill="#f00"/><path d="M50 0h50v50H50z" fill="#0f0"/>
  <path d="M0 50h50v50H0z" fill="#00f"/><path d="M50 50h50v50H50z" fill="#ff0"/>`;

export const BROKEN_FILE: PhotoFile = {
  name: 'broken.jpeg',
  mimeType: 'image/jpeg',
  buffer: Buffer.from([0xff, 0xd8, 0xff, 0xe0, 1, 2, 3, 4]),
};

/** What a download that broke off leaves: browsers show its upper half, but won't unpack it. */
export const halfOf = ({ buffer, ...file }: PhotoFile): PhotoFile => ({
  ...file,
  buffer: buffer.subarray(0, buffer.length / 2),
});

/** As hard to decode and encode as a camera's picture: colours with grain. */
export async function cameraPhoto(width: number, height: number) {
  const noise = { type: 'gaussian', mean: 128, sigma: 14 } as const;
  const grain = await sharp({
    create: { width: 500, height: 500, channels: 3, background: '#000', noise },
  })
    .png()
    .toBuffer();
  const room = `
    <path d="M0 0h100v70H0z" fill="#d9c7a8"/><path d="M0 70h100v30H0z" fill="#7a4b2a"/>
    <path d="M29 35h3v35h-3z" fill="#2f5d62"/><ellipse cx="30" cy="32" rx="12" ry="16" fill="#e2863a"/>
    <path d="M55 50h36v14H55z" fill="#fff"/>
    <text x="57" y="60" font-family="sans-serif" font-size="6.5">ABC-1234</text>`;
  return fileOf(
    drawing(width, height, room).composite([{ input: grain, tile: true, blend: 'overlay' }]),
  );
}

const COLORS = ['black', 'blue', 'green', 'cyan', 'red', 'magenta', 'yellow', 'white'];

/** A picture's size, and the rough colour at a point given in its fractions. */
export async function look(file: Buffer) {
  const { data, info } = await sharp(file)
    .removeAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  const { width, height } = info;
  function color(across: number, down: number) {
    const start = 3 * (Math.floor(down * height) * width + Math.floor(across * width));
    const bits = [...data.subarray(start, start + 3)].map((part) => Number(part > 127));
    return COLORS[parseInt(bits.join(''), 2)];
  }
  const corners = [color(0.1, 0.1), color(0.9, 0.1), color(0.1, 0.9), color(0.9, 0.9)].join(' ');
  return { width, height, color, corners };
}

/** The share of the picture in which two files of the same shape plainly differ. */
export async function difference(one: Buffer, other: Buffer) {
  const [a, b] = await Promise.all(
    [one, other].map((file) =>
      sharp(file).resize(160, 160, { fit: 'fill' }).removeAlpha().raw().toBuffer(),
    ),
  );
  return a!.filter((value, index) => Math.abs(value - b![index]!) > 64).length / a!.length;
}
