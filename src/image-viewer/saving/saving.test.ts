import fs from 'node:fs';

import { ImageFormat, Skia } from '@shopify/react-native-skia';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import * as Library from 'expo-media-library';
import * as Sharing from 'expo-sharing';

import { photoOf, pixelsOf } from '@/drawing/testing/pictures';
import { loadHeadlessSkia } from '@/drawing/testing/skia';

import type { ViewerImage } from '../viewer-image';
import { useImageAction, type ImageAction } from './useImageAction';

/** The phone's files by their addresses. */
const mockFiles = new Map<string, Uint8Array>();

jest.mock('@shopify/react-native-skia', () =>
  jest.requireActual('@/drawing/testing/skia').headlessSkia(),
);
jest.mock('expo-file-system', () => ({
  File: jest.fn((uri: string) => ({
    name: uri.split('/').at(-1),
    bytes: async () => mockFiles.get(uri) ?? Promise.reject(new Error('no such file')),
  })),
}));
jest.mock('@/drawing/cache-files', () => ({
  writeCacheFile(folder: string, name: string, bytes: Uint8Array) {
    mockFiles.set(`file:///${folder}/${name}`, bytes);
    return `file:///${folder}/${name}`;
  },
}));
jest.mock('@/drawing/assets', () => ({
  assetUri: async () => 'file:///wordmark.png',
}));
jest.mock('@/drawing/fonts', () => ({
  SANS_FAMILY: 'Inter',
  loadFonts: async () => jest.requireActual('@/drawing/testing/pictures').interFonts(),
}));
jest.mock('expo-media-library', () => ({
  getPermissionsAsync: jest.fn(),
  requestPermissionsAsync: jest.fn(),
  Asset: { create: jest.fn() },
}));
jest.mock('expo-sharing', () => ({ isAvailableAsync: jest.fn(), shareAsync: jest.fn() }));

const PHOTO: ViewerImage = { id: '7', uri: 'https://media.test/fresh', filename: 'brivola-7.png' };
const EXPIRED = { ...PHOTO, uri: 'https://media.test/expired' };

const download = jest.fn();
const addAsset = jest.mocked(Library.Asset.create);
const answer = (permission: object) => permission as Library.PermissionResponse;
let photoBytes: Uint8Array;

/** Gives what the person is told at the end. */
async function run(action: ImageAction, image: ViewerImage, presses = 1) {
  const report = jest.fn();
  const { result } = renderHook(() => useImageAction(report));
  act(() => {
    for (let press = 0; press < presses; press += 1) result.current.runImageAction(action, image);
  });
  await waitFor(() => expect(result.current.busyAction).toBeNull(), { timeout: 30_000 });
  return report.mock.lastCall[0]?.textKey;
}

/** Whether the newest image in the library has anything but black in a box. */
function savedHasInk(left: number, top: number, width: number, height: number) {
  const bytes = mockFiles.get(addAsset.mock.lastCall![0])!;
  const pixel = pixelsOf(Skia.Image.MakeImageFromEncoded(Skia.Data.fromBytes(bytes))!);
  const inBox = (_: unknown, at: number) => pixel(left + (at % width), top + at / width);
  return Array.from({ length: width * height }, inBox).some((color) => parseInt(color) > 128);
}

beforeAll(async () => {
  await loadHeadlessSkia();
  const black = photoOf({ width: 1080, height: 1440 }, [['#000000', 0, 0, 1080, 1440]]);
  photoBytes = black.encodeToBytes(ImageFormat.PNG);
});

beforeEach(() => {
  jest.clearAllMocks();
  mockFiles.set('file:///wordmark.png', fs.readFileSync('assets/images/watermark.png'));
  globalThis.fetch = download.mockImplementation(async (uri: string) => ({
    ok: uri === PHOTO.uri,
    status: uri === PHOTO.uri ? 200 : 403,
    arrayBuffer: async () => (uri === PHOTO.uri ? photoBytes : Uint8Array.of(60)).slice().buffer,
  }));
  jest.mocked(Library.getPermissionsAsync).mockResolvedValue(answer({ granted: true }));
  jest.mocked(Sharing.isAvailableAsync).mockResolvedValue(true);
});

// The first of the file: once it has loaded, the wordmark is kept.
it('tries again at the next save when the wordmark could not be loaded', async () => {
  const wordmark = mockFiles.get('file:///wordmark.png')!;
  mockFiles.delete('file:///wordmark.png');
  expect(await run('save', PHOTO)).toBe('imageViewer.saveFailed');
  expect(addAsset).not.toHaveBeenCalled();
  mockFiles.set('file:///wordmark.png', wordmark);
  expect(await run('save', PHOTO)).toBe('imageViewer.saved');
});

it('saves once, in the format of the source, with the wordmark and the name in the corner', async () => {
  expect(await run('save', { ...PHOTO, watermark: { label: 'Ana' } }, 2)).toBe('imageViewer.saved');
  expect(addAsset.mock.calls).toEqual([
    [expect.stringMatching(/^file:\/\/\/image-watermarks\/\d+-brivola-7\.png$/)],
  ]);
  expect(savedHasInk(837, 1319, 216, 63)).toBe(true);
  expect(savedHasInk(1000, 1385, 53, 28)).toBe(true);
  expect(savedHasInk(837, 1385, 150, 28)).toBe(false);
  expect(savedHasInk(1054, 1300, 26, 140)).toBe(false);
});

it('shrinks a long name to the width of the wordmark', async () => {
  await run('save', { ...PHOTO, watermark: { label: 'María Guadalupe Hernández Ruiz' } });
  expect(savedHasInk(837, 1385, 40, 28)).toBe(true);
  expect(savedHasInk(700, 1385, 135, 28)).toBe(false);
});

it('leaves the file as it is for sharing, and for saving what forbids a watermark', async () => {
  expect(await run('share', PHOTO)).toBeUndefined();
  const [shared, options] = jest.mocked(Sharing.shareAsync).mock.lastCall!;
  expect(options).toEqual({ dialogTitle: 'brivola-7.png', mimeType: 'image/png' });
  expect(Buffer.from(mockFiles.get(shared)!).equals(photoBytes)).toBe(true);
  await run('save', { id: 'card', uri: shared, watermark: false });
  expect(addAsset).toHaveBeenCalledWith(shared);
});

it.each([
  [true, 'imageViewer.permissionDenied'],
  [false, 'imageViewer.permissionBlocked'],
])(
  'fetches nothing without access to the library (may ask again: %s)',
  async (canAskAgain, text) => {
    const refusal = answer({ granted: false, canAskAgain });
    jest.mocked(Library.getPermissionsAsync).mockResolvedValue(refusal);
    jest.mocked(Library.requestPermissionsAsync).mockResolvedValue(refusal);
    expect(await run('save', PHOTO)).toBe(text);
    expect(Library.requestPermissionsAsync).toHaveBeenCalledWith(true);
    expect(download).not.toHaveBeenCalled();
  },
);

it('fetches nothing where files cannot be shared', async () => {
  jest.mocked(Sharing.isAvailableAsync).mockResolvedValue(false);
  expect(await run('share', PHOTO)).toBe('imageViewer.shareUnavailable');
  expect(download).not.toHaveBeenCalled();
});

describe('an address that answers with an error', () => {
  it.each<[string, ViewerImage['refreshUri']]>([
    ['cannot be renewed', undefined],
    ['is not renewed', async () => null],
    ['fails to be renewed', () => Promise.reject(new Error('no network'))],
    ['is renewed in vain', async () => EXPIRED.uri],
  ])('is neither saved nor shared when it %s', async (_, refreshUri) => {
    const image = { ...EXPIRED, watermark: false as const, refreshUri };
    expect(await run('save', image)).toBe('imageViewer.saveFailed');
    expect(await run('share', image)).toBe('imageViewer.shareFailed');
    expect(addAsset).not.toHaveBeenCalled();
    expect(Sharing.shareAsync).not.toHaveBeenCalled();
  });

  it('is saved from a fresh one', async () => {
    const refreshUri = jest.fn(async () => PHOTO.uri);
    expect(await run('save', { ...EXPIRED, refreshUri })).toBe('imageViewer.saved');
    expect(refreshUri).toHaveBeenCalledTimes(1);
  });
});
