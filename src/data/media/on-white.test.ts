import { Skia } from '@shopify/react-native-skia';

import { loadHeadlessSkia } from '@/drawing/testing/skia';

import { onWhite } from './on-white';

jest.mock('@shopify/react-native-skia', () =>
  jest.requireActual('@/drawing/testing/skia').headlessSkia(),
);

beforeAll(loadHeadlessSkia, 60_000);

test('what is transparent comes out white, and the rest as it was', async () => {
  const surface = Skia.Surface.Make(64, 32)!;
  const black = Skia.Paint();
  surface.getCanvas().clear(Skia.Color('transparent'));
  surface.getCanvas().drawRect(Skia.XYWHRect(32, 0, 32, 32), black);

  const { body, ...size } = await onWhite(surface.makeImageSnapshot().encodeToBytes()).encode(0.8);
  const jpeg = body as Uint8Array;
  const pixels = Skia.Image.MakeImageFromEncoded(Skia.Data.fromBytes(jpeg))!.readPixels()!;
  expect([...jpeg.slice(0, 2)]).toEqual([0xff, 0xd8]);
  expect(size).toMatchObject({ width: 64, height: 32 });
  expect([...pixels.slice(0, 3), ...pixels.slice(252, 255)]).toEqual([255, 255, 255, 0, 0, 0]);
});
