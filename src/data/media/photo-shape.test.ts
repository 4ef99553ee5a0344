import { framePhoto, type PhotoShape } from './photo-shape';

test.each<[number, number, PhotoShape, string]>([
  [4000, 3000, { longestSide: 1600 }, '4000×3000 at 0,0 → 1600×1200'],
  [1000, 800, { longestSide: 1600 }, '1000×800 at 0,0 → 1000×800'],
  [3000, 4000, { longestSide: 1280 }, '3000×4000 at 0,0 → 960×1280'],
  [20_000, 2, { longestSide: 1600 }, '20000×2 at 0,0 → 1600×1'],
  [1280, 6000, { widest: 640 }, '1280×6000 at 0,0 → 640×3000'],
  [300, 200, { aspectRatio: 1, width: 512 }, '200×200 at 50,0 → 512×512'],
  [4000, 1000, { aspectRatio: 2.25, width: 1600 }, '2250×1000 at 875,0 → 1600×711'],
  [900, 1200, { aspectRatio: 2.25, width: 1600 }, '900×400 at 0,400 → 1600×711'],
])('%d×%d as %j', (width, height, shape, expected) => {
  const { crop, ...size } = framePhoto({ width, height }, shape);
  const cut = `${crop.width}×${crop.height} at ${crop.originX},${crop.originY}`;
  expect(`${cut} → ${size.width}×${size.height}`).toBe(expected);
});
