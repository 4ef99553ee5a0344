import { onlineManager } from '@tanstack/react-query';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { State } from 'react-native-gesture-handler';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';

import { releaseImageUri } from '@/data/media/image-uri';
import { decodeImage } from '@/drawing/decode-image';
import { EditorError } from '@/drawing/editor-error';
import { loadFonts } from '@/drawing/fonts';
import { writeImageBytes } from '@/drawing/image-files';
import { interFonts } from '@/drawing/testing/pictures';
import { loadHeadlessSkia } from '@/drawing/testing/skia';

import * as photoDrawing from './drawing/photo';
import type { EditorItem } from './editor-input';
import { MediaEditor } from './MediaEditor';
import { createScene } from './scene/scene';

jest.mock('@shopify/react-native-skia', () =>
  jest.requireActual('@/drawing/testing/skia').headlessSkia(),
);
jest.mock('./stage/StageCanvas', () => ({ StageCanvas: () => null }));
jest.mock('@/drawing/image-files', () => ({ writeImageBytes: jest.fn() }));
jest.mock('@/drawing/decode-image', () => ({
  decodeImage: jest.fn(async () =>
    jest.requireActual('@/drawing/testing/pictures').photoOf({ width: 80, height: 60 }, []),
  ),
}));
jest.mock('@/drawing/fonts', () => ({ SANS_FAMILY: 'Inter', loadFonts: jest.fn() }));
jest.mock('@/data/media/image-uri', () => ({ releaseImageUri: jest.fn() }));

const size = { width: 80, height: 60 };
const SLOWLY = { timeout: 30_000 };
const write = jest.mocked(writeImageBytes);
const callbacks = { onSaveAll: jest.fn(), onCancel: jest.fn(), onError: jest.fn() };

const plain = (id: string): EditorItem => ({ id, image: { uri: `file:///${id}`, ...size } });
const editedEarlier = (id: string): EditorItem => ({
  ...plain(id),
  previewImage: { uri: `file:///${id}-earlier`, ...size },
  initialScene: { ...createScene(size), rotation: 2 },
});

const press = (...names: string[]) =>
  names.forEach((name) => fireEvent.press(screen.getByTestId(`media-editor-${name}`)));
const pressDone = () => fireEvent.press(screen.getByTestId('image-cropper-save'));
const addSticker = () => press('tool-sticker', 'sticker-badge:nuevo', 'tool-confirm');
const saved = () =>
  waitFor(() => callbacks.onSaveAll.mock.lastCall![0] as { image: { uri: string } }[], SLOWLY);

async function shown(counter: string) {
  await screen.findByText(counter, {}, SLOWLY);
  await waitFor(() => expect(screen.getByTestId('media-editor-tool-crop')).toBeEnabled(), SLOWLY);
}

async function open(...items: EditorItem[]) {
  render(<MediaEditor visible image={items[0]!.image} items={items} {...callbacks} />);
  await shown(`1/${items.length}`);
}

beforeAll(loadHeadlessSkia);

beforeEach(() => {
  jest.clearAllMocks();
  jest.mocked(loadFonts).mockImplementation(async () => interFonts());
  write.mockImplementation(async () => ({ uri: 'file:///new', ...size }));
});

it('hands back every photo, the unopened ones as they came', async () => {
  const third = editedEarlier('c');
  await open(plain('a'), plain('b'), third);
  addSticker();
  press('thumbnail-1');
  await shown('2/3');
  pressDone();
  expect(await saved()).toEqual([
    { id: 'a', image: { uri: 'file:///new', ...size }, scene: expect.anything() },
    { id: 'b', image: plain('b').image, scene: null },
    { id: 'c', image: third.previewImage, scene: third.initialScene },
  ]);
});

it('leaves a file to the caller once it has handed it over', async () => {
  await open(plain('a'));
  addSticker();
  pressDone();
  await saved();
  await shown('1/1');
  write.mockResolvedValue({ uri: 'file:///newer', ...size });
  pressDone();
  await waitFor(() => expect(callbacks.onSaveAll).toHaveBeenCalledTimes(2), SLOWLY);
  await shown('1/1');
  fireEvent.press(screen.getByLabelText(/^(Back|Atrás|Volver|Regresar)$/));
  expect(callbacks.onCancel).toHaveBeenCalled();
  expect(releaseImageUri).not.toHaveBeenCalled();
});

it('hands over to its caller as that one is when the file is written', async () => {
  await open(plain('a'));
  addSticker();
  pressDone();
  const onSaveAll = jest.fn();
  screen.rerender(
    <MediaEditor visible image={plain('a').image} {...callbacks} onSaveAll={onSaveAll} />,
  );
  await waitFor(() => expect(onSaveAll).toHaveBeenCalled(), SLOWLY);
  expect(callbacks.onSaveAll).not.toHaveBeenCalled();
});

it('opens a photo that it could not fetch once the network is back', async () => {
  await open(plain('a'), plain('b'));
  addSticker();
  jest.mocked(decodeImage).mockRejectedValueOnce(new Error('offline'));
  press('thumbnail-1');
  await screen.findByRole('alert', {}, SLOWLY);
  act(() => {
    onlineManager.setOnline(false);
    onlineManager.setOnline(true);
  });
  await shown('2/2');
  expect(screen.queryByRole('alert')).toBeNull();
});

describe('when no file can be written', () => {
  const fillDisk = () => write.mockRejectedValue(new EditorError('export_failed'));

  it('tells the caller, who closes the editor, if nothing was done', async () => {
    await open(editedEarlier('a'));
    fillDisk();
    pressDone();
    await waitFor(() => expect(callbacks.onError).toHaveBeenCalled(), SLOWLY);
    expect(callbacks.onSaveAll).not.toHaveBeenCalled();
  });

  it('is not held up by a photo whose earlier file still holds', async () => {
    await open(plain('a'), editedEarlier('b'));
    addSticker();
    press('thumbnail-1');
    await shown('2/2');
    fillDisk();
    pressDone();
    expect((await saved()).map(({ image }) => image.uri)).toEqual([
      'file:///new',
      'file:///b-earlier',
    ]);
    expect(callbacks.onError).not.toHaveBeenCalled();
  });
});

it('stays up and saves nothing when a mosaic cannot be built', async () => {
  await open(plain('a'));
  const build = jest.spyOn(photoDrawing, 'buildMosaics').mockImplementation(() => {
    throw new EditorError('export_failed');
  });
  press('tool-mosaic');
  await act(async () =>
    fireGestureHandler(getByGestureTestId('layer-pan'), [
      { state: State.BEGAN, x: 20, y: 20 },
      { state: State.END },
    ]),
  );
  press('tool-confirm');
  pressDone();
  await screen.findByText(/No pudimos guardar|couldn't save/, {}, SLOWLY);
  build.mockRestore();
  expect(write).not.toHaveBeenCalled();
  expect(callbacks.onError).not.toHaveBeenCalled();
});

it('tells a phone the opacity in whole numbers', async () => {
  await open(plain('a'));
  press('tool-text');
  const slider = screen.getByTestId('media-editor-slider');
  fireEvent(slider, 'accessibilityAction', { nativeEvent: { actionName: 'decrement' } });
  expect(slider).toHaveAccessibilityValue({ min: 15, max: 100, now: 95 });
});

it('keeps the slider under a finger that has slipped off its track', async () => {
  await open(plain('a'));
  press('tool-mosaic');
  const slider = screen.getByTestId('media-editor-slider');
  const touch = (handler: string, nativeEvent: object) =>
    act(() => slider.props[handler]({ nativeEvent }));
  touch('onLayout', { layout: { width: 200 } });
  touch('onResponderGrant', { pageX: 40, locationX: 0 });
  expect(slider).toHaveAccessibilityValue({ now: 0 });
  touch('onResponderMove', { pageX: 190, locationX: 190 });
  expect(slider).toHaveAccessibilityValue({ now: 3 });
});

it('makes one undo step of a drag of the opacity slider, and shows its values meanwhile', async () => {
  await open(plain('a'));
  press('tool-text');
  const field = screen.getByTestId('media-editor-text-input');
  fireEvent(field, 'focus');
  fireEvent.changeText(field, 'Hola');
  press('text-commit');
  const slider = screen.getByTestId('media-editor-slider');
  const touch = (handler: string, nativeEvent: object) =>
    act(() => slider.props[handler]({ nativeEvent }));
  touch('onLayout', { layout: { width: 170 } });
  touch('onResponderGrant', { pageX: 160, locationX: 160 });
  for (let move = 0; move < 30; move += 1) touch('onResponderMove', { pageX: move % 2 ? 0 : 80 });
  expect(slider).toHaveAccessibilityValue({ now: 15 });
  touch('onResponderRelease', {});

  press('undo', 'undo', 'tool-confirm');
  pressDone();
  expect(await saved()).toEqual([{ id: 'a', image: plain('a').image, scene: null }]);
});

it('says that letters are missing, saves none unseen, and fetches them again', async () => {
  jest.mocked(loadFonts).mockRejectedValueOnce(new Error('no network'));
  let deliver = () => {};
  const delivery = new Promise<void>((resolve) => (deliver = resolve));
  jest.mocked(loadFonts).mockImplementation(() => delivery.then(interFonts));
  await open(plain('a'));
  addSticker();
  const notice = () => screen.queryByText(/cargar las letras|load the letters/);
  await waitFor(() => expect(notice()).not.toBeNull(), SLOWLY);
  pressDone();
  deliver();
  await waitFor(() => expect(notice()).toBeNull(), SLOWLY);
  expect(write).not.toHaveBeenCalled();
  pressDone();
  expect((await saved())[0]!.image.uri).toBe('file:///new');
});

it('puts the editor out of reach while a tag is typed', async () => {
  await open(plain('a'));
  const buttons = () => screen.getAllByRole('button').map(({ props }) => props.testID);
  press('tag-add');
  expect(buttons()).toEqual(['media-editor-text-done']);
  press('text-done');
  expect(buttons()).toContain('media-editor-tag-add');
});

it('reports a caller that cannot take the result as a failed save', async () => {
  await open(plain('a'));
  const cause = new Error('no room');
  callbacks.onSaveAll.mockImplementationOnce(() => {
    throw cause;
  });
  pressDone();
  await screen.findByText(/No pudimos guardar|couldn't save/, {}, SLOWLY);
  expect(callbacks.onError.mock.lastCall![0]).toMatchObject({ code: 'export_failed', cause });
});
