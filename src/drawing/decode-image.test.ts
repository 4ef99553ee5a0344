import { ImageFormat, Skia } from '@shopify/react-native-skia';
import { Image } from 'expo-image';

import { decodeImage } from './decode-image';
import { readImageBytes } from './image-bytes';
import { storedMatrix, withOrientation } from './testing/exif';
import { photoOf, pixelsOf } from './testing/pictures';
import { loadHeadlessSkia } from './testing/skia';

const mockConverted = jest.fn<Uint8Array, []>();

jest.mock('@shopify/react-native-skia', () => jest.requireActual('./testing/skia').headlessSkia());
jest.mock('./image-bytes', () => ({ readImageBytes: jest.fn() }));
jest.mock('expo-image', () => ({ Image: { loadAsync: jest.fn() } }));
jest.mock('expo-image-manipulator', () => {
  const rendered = { saveAsync: async () => ({ uri: 'file:///converted' }), release() {} };
  return {
    SaveFormat: {},
    ImageManipulator: { manipulate: () => ({ renderAsync: async () => rendered, release() {} }) },
  };
});
jest.mock('expo-file-system', () => ({
  File: jest.fn(() => ({ bytes: async () => mockConverted(), delete() {} })),
}));

beforeAll(loadHeadlessSkia);

/** Seen the right way up it is 64 × 32, and white in the upper left corner only. */
function cameraFile(orientation: number) {
  const seen = photoOf({ width: 64, height: 32 }, [
    ['#000000', 0, 0, 64, 32],
    ['#FFFFFF', 0, 0, 16, 16],
  ]);
  const stored = orientation > 4 ? Skia.Surface.Make(32, 64)! : Skia.Surface.Make(64, 32)!;
  stored.getCanvas().concat(storedMatrix(orientation, 64, 32));
  stored.getCanvas().drawImage(seen, 0, 0);
  const jpeg = stored.makeImageSnapshot().encodeToBytes(ImageFormat.JPEG, 100);
  return withOrientation(jpeg, orientation);
}

it.each([1, 2, 3, 4, 5, 6, 7, 8])('opens a photo of orientation %s upright', async (held) => {
  jest.mocked(readImageBytes).mockResolvedValue(cameraFile(held));
  const image = await decodeImage('file:///photo');
  expect([image.width(), image.height()]).toEqual([64, 32]);
  expect(pixelsOf(image)(4, 4)).toBe('255,255,255,255');
});

it('leaves an unknown format to the system, and fails when that does not know it either', async () => {
  jest.mocked(readImageBytes).mockResolvedValue(Uint8Array.of(0, 0, 0, 24));
  mockConverted.mockReturnValue(cameraFile(1));
  jest.mocked(Image.loadAsync).mockResolvedValueOnce({ release() {} } as never);
  expect((await decodeImage('file:///photo.heic')).width()).toBe(64);

  jest.mocked(Image.loadAsync).mockRejectedValueOnce(new Error('unknown format'));
  await expect(decodeImage('file:///broken')).rejects.toThrow('unknown format');
});
