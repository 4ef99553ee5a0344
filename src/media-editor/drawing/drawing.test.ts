import { Skia, type SkImage } from '@shopify/react-native-skia';

import { createScene } from '../scene/scene';
import { loadHeadlessSkia } from '../testing/skia';
import { sceneToPicture } from './draw-scene';
import { renderPicture } from './render';

jest.mock('@shopify/react-native-skia', () => require('../testing/skia').headlessSkia());

beforeAll(loadHeadlessSkia);

function paintPhoto(width: number, height: number): SkImage {
  const surface = Skia.Surface.Make(width, height)!;
  const paint = Skia.Paint();
  paint.setColor(Skia.Color('#FF0000'));
  surface.getCanvas().drawRect(Skia.XYWHRect(0, 0, width / 2, height), paint);
  paint.setColor(Skia.Color('#0000FF'));
  surface.getCanvas().drawRect(Skia.XYWHRect(width / 2, 0, width / 2, height), paint);
  return surface.makeImageSnapshot();
}

it('draws', () => {
  const photo = paintPhoto(40, 30);
  const picture = sceneToPicture(createScene({ width: 40, height: 30 }), { photo, fonts: null });
  const image = renderPicture(picture, { width: 40, height: 30 });
  const pixels = image.readPixels()!;
  expect([...pixels.slice(0, 4)]).toEqual([255, 0, 0, 255]);
});
