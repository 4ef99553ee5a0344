import { Skia } from '@shopify/react-native-skia';

import { writeImageBytes } from '@/drawing/image-files';
import { photoOf, pixelsOf, type Box } from '@/drawing/testing/pictures';
import { loadHeadlessSkia } from '@/drawing/testing/skia';

import { buildMosaics } from './drawing/photo';
import { exportScene } from './export-scene';
import { addLayer, createScene, type EditorScene, type StrokeLayer } from './scene/scene';
import { rotateScene } from './scene/turning';

jest.mock('@shopify/react-native-skia', () =>
  jest.requireActual('@/drawing/testing/skia').headlessSkia(),
);
jest.mock('@/drawing/image-files', () => ({
  writeImageBytes: jest.fn(async ({ format }, size) => ({
    uri: 'file:///edited',
    ...size,
    encoded: { format },
  })),
}));

beforeAll(loadHeadlessSkia);

const size = { width: 4000, height: 3000 };
const photo = () =>
  photoOf(size, [
    ['#FF0000', 0, 0, 2000, 3000],
    ['#0000FF', 2000, 0, 2000, 3000],
  ]);

function exportedPixels() {
  const [{ bytes }] = jest.mocked(writeImageBytes).mock.lastCall!;
  return pixelsOf(Skia.Image.MakeImageFromEncoded(Skia.Data.fromBytes(bytes))!);
}

it.each<[string, EditorScene, number[]]>([
  ['a whole photo', createScene(size), [1600, 1200]],
  ['a turned photo', rotateScene(createScene(size), 1), [1200, 1600]],
  [
    'a wide crop',
    { ...createScene(size), crop: { originX: 0, originY: 0, width: 3000, height: 1000 } },
    [1600, 533],
  ],
  [
    'a small crop',
    { ...createScene(size), crop: { originX: 1400, originY: 0, width: 1200, height: 900 } },
    [1200, 900],
  ],
])('exports %s at %j', async (_, scene, [width, height]) => {
  const image = await exportScene(scene, { photo: photo(), fonts: null });
  expect(image).toEqual({
    uri: 'file:///edited',
    width,
    height,
    encoded: { format: 'jpeg' },
  });
});

it('keeps the crop where it was placed', async () => {
  const crop = { originX: 1400, originY: 0, width: 1200, height: 900 };
  await exportScene({ ...createScene(size), crop }, { photo: photo(), fonts: null });
  const pixel = exportedPixels();
  expect(pixel(580, 450)).toMatch(/^25\d,[0-3],[0-3],/);
  expect(pixel(620, 450)).toMatch(/^[0-3],[0-3],25\d,/);
});

it.each([
  [1080, 2340],
  [1170, 2532],
  [101, 4000],
])('fills the file of a %i × %i photo down to its last row', async (width, height) => {
  const white = photoOf({ width, height }, [['#FFFFFF', 0, 0, width, height]]);
  const file = await exportScene(createScene({ width, height }), { photo: white, fonts: null });
  expect(exportedPixels()(file.width - 1, file.height - 1)).toBe('255,255,255,255');
});

it('saves a fine weave without waves', async () => {
  const threads = Array.from({ length: 1333 }, (_, index): Box => [
    '#000000',
    3 * index,
    0,
    1,
    300,
  ]);
  const strip = { width: 4000, height: 300 };
  const weave = photoOf(strip, [['#FFFFFF', 0, 0, 4000, 300], ...threads]);
  await exportScene(createScene(strip), { photo: weave, fonts: null });
  const pixel = exportedPixels();
  const row = Array.from({ length: 1500 }, (_, x) => parseInt(pixel(50 + x, 60)));
  // What the eye takes for a band is wider than a few pixels.
  const seen = row.slice(2).map((value, x) => (value + row[x + 1]! + row[x]!) / 3);
  expect(Math.max(...seen) - Math.min(...seen)).toBeLessThan(40);
});

it("draws on a surface that keeps a camera's wide colours", async () => {
  const makeOffscreen = jest.spyOn(Skia.Surface, 'MakeOffscreen');
  await exportScene(createScene(size), { photo: photo(), fonts: null });
  expect(makeOffscreen.mock.calls).toEqual([
    [2000, 1500, { colorSpace: 'display-p3' }],
    [1600, 1200, { colorSpace: 'display-p3' }],
  ]);
});

it('writes no file in which something to hide can be read', async () => {
  const stroke: StrokeLayer = {
    kind: 'stroke',
    id: 'mosaic-a',
    effect: 'mosaic',
    points: [2000, 1500],
    width: 300,
    block: 120,
  };
  const scene = addLayer(createScene(size), stroke);
  jest.mocked(writeImageBytes).mockClear();
  await expect(exportScene(scene, { photo: photo(), fonts: null })).rejects.toMatchObject({
    code: 'export_failed',
  });
  expect(writeImageBytes).not.toHaveBeenCalled();
  const mosaics = buildMosaics(photo(), [120]);
  await expect(exportScene(scene, { photo: photo(), fonts: null, mosaics })).resolves.toBeDefined();
});
