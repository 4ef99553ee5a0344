import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { ImageViewer } from './ImageViewer';
import { saveImage } from './saving/save-image';

jest.mock('./saving/save-image', () => ({ saveImage: jest.fn() }));
jest.mock('@/data/media/variants', () => ({
  ...jest.requireActual('@/data/media/variants'),
  prefetchPhotos() {},
}));

const viewer = (ids: string, initialIndex?: number) => (
  <ImageViewer
    visible
    images={[...ids].map((id) => ({ id, uri: `file:///${id}.jpg` }))}
    initialIndex={initialIndex}
    onClose={() => {}}
  />
);
const counter = () => screen.queryByText(/^\d (de|of) \d$/)?.props.children.replace(/ \w+ /, '/');
const slides = () =>
  screen
    .getAllByTestId(/^image-viewer-slide/, { includeHiddenElements: true })
    .map(({ props }) => props.testID.at(-1));
const save = () => act(async () => fireEvent.press(screen.getByLabelText(/^(Guardar|Save) image/)));
const status = () => screen.queryByText(/se guardó|saved to/);

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it.each([
  ['', 0, undefined],
  ['abc', 7, '3/3'],
  ['abc', -1, '1/3'],
])('opens the list "%s" at %i on %s', async (ids, initialIndex, shown) => {
  render(viewer(ids, initialIndex));
  await act(async () => {});
  expect(counter()).toBe(shown);
});

it('stays on its image while others go or change places, and takes the next one for it', async () => {
  render(viewer('abcd', 2));
  await act(async () => {});
  screen.rerender(viewer('bcd', 2));
  expect(counter()).toBe('2/3');
  screen.rerender(viewer('cxb', 2));
  expect(counter()).toBe('1/3');
  screen.rerender(viewer('x', 2));
  expect(counter()).toBe('1/1');
});

it('starts over when the list grows around the image, and holds only its neighbours', async () => {
  jest.mocked(saveImage).mockResolvedValue();
  render(viewer('c'));
  await save();
  expect(status()).not.toBeNull();
  screen.rerender(viewer('abcde', 2));
  expect([counter(), status(), slides()]).toEqual(['3/5', null, ['1', '2', '3']]);

  await save();
  expect(saveImage).toHaveBeenLastCalledWith(expect.objectContaining({ id: 'c' }));
  act(() => jest.advanceTimersByTime(2900));
  expect(status()).not.toBeNull();
  act(() => jest.advanceTimersByTime(100));
  expect(status()).toBeNull();
});
