import { act, render, renderHook, screen } from '@testing-library/react-native';
import { Image } from 'expo-image';
import { NavigationContext } from 'expo-router/react-navigation';

import { reportMessage } from '@/data/crash-reports';
import { usePullToRefresh } from '@/ui/states/pull-to-refresh';

import { Photo } from './Photo';
import { mediaAcceptHeader, mediaVariantSource, mediaWidth } from './variants';

jest.mock('@/settings', () => ({
  settings: {
    ...jest.requireActual('@/settings').settings,
    backendKey: 'public-key',
    mediaUrl: 'https://media.test/',
  },
}));
jest.mock('@/data/crash-reports', () => ({ reportMessage: jest.fn() }));
jest.mock('@/ui/controls/Icon', () => ({ Icon: () => null }));

const shown = () => screen.UNSAFE_getByType(Image).props;
const fail = (error = 'no image') => act(() => shown().onError({ error }));

test.each([
  [100, 2, 320],
  [100, 3.5, 320],
  [0, 2, 160],
  [-5, undefined, 160],
  [600, 3, 1600],
  [undefined, 2, 1600],
])('%s points at %s pixels a point load %s pixels', (width, ratio, expected) =>
  expect(mediaWidth(width, ratio)).toBe(expected),
);

test('only plain addresses of the media host are resized', () => {
  const resized = (address: string) => mediaVariantSource(address, { width: 320 }).uri;
  expect(resized('https://media.test/listing/a.jpg')).toBe(
    'https://media.test/cdn-cgi/image/width=320,quality=70,format=auto/listing/a.jpg',
  );
  for (const address of [
    'https://media.test/listing/a.jpg?token=1',
    'https://media.test/cdn-cgi/image/width=160/a.jpg',
    'https://media.test.example/a.jpg',
    'file:///a.jpg',
  ]) {
    expect(resized(address)).toBe(address);
  }
  expect(mediaAcceptHeader('web', 1, true)).toBeUndefined();
  expect(mediaAcceptHeader('android', 30, true)).not.toContain('avif');
  expect(mediaAcceptHeader('ios', 16, true)).toContain('avif');
});

test('a broken photo is tried as a copy, a copy again and whole, then reported once', () => {
  const onError = jest.fn();
  render(
    <Photo path="listing/a.jpg" displayWidth={100} accessibilityLabel="Chair" onError={onError} />,
  );
  const sources = [shown().source.uri];
  fail();
  sources.push(shown().source.uri);
  fail();
  sources.push(shown().source.uri);
  expect(onError).not.toHaveBeenCalled();
  fail();
  expect(sources.map((uri) => uri.includes('cdn-cgi'))).toEqual([true, true, false]);
  expect(onError).toHaveBeenCalledTimes(1);
  expect(screen.getByRole('img', { name: 'Chair' })).toBeTruthy();

  screen.rerender(<Photo path="listing/a.jpg" displayWidth={300} accessibilityLabel="Chair" />);
  expect(shown().source.uri).toContain('cdn-cgi');
  fail();
  fail();
  fail();
  expect(reportMessage).toHaveBeenCalledTimes(1);
});

describe('a photo that was lost', () => {
  const screenShown = new EventTarget();
  const navigation = {
    isFocused: jest.fn(() => true),
    addListener: (event: string, hear: () => void) => screenShown.addEventListener(event, hear),
  };
  const isAskedFor = () => screen.UNSAFE_queryAllByType(Image).length > 0;
  const tile = () => screen.queryByRole('img', { name: 'Chair' });
  const failWhole = () => [1, 2, 3].forEach(() => fail());
  const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));

  let refresh: () => Promise<void>;
  beforeEach(() => {
    jest.useFakeTimers();
    refresh = renderHook(() => usePullToRefresh(async () => {})).result.current.onRefresh;
    render(
      <NavigationContext value={navigation as never}>
        <Photo path="listing/lost.jpg" accessibilityLabel="Chair" />
      </NavigationContext>,
    );
    failWhole();
  });
  afterEach(() => jest.useRealTimers());

  test('is looked for behind its tile after pauses that grow, until it is there', () => {
    for (const pauseMs of [2000, 4000, 8000]) {
      wait(pauseMs - 1);
      expect(isAskedFor()).toBe(false);
      wait(1);
      expect(isAskedFor()).toBe(true);
      expect(tile()).toBeTruthy();
      if (pauseMs < 8000) failWhole();
    }
    act(() => shown().onLoad());
    expect(tile()).toBeNull();
    expect(shown().accessibilityLabel).toBe('Chair');
  });

  test('is left alone behind another screen, and tried when its own is shown or refreshed', async () => {
    navigation.isFocused.mockReturnValue(false);
    wait(3_600_000);
    expect(isAskedFor()).toBe(false);

    navigation.isFocused.mockReturnValue(true);
    act(() => void screenShown.dispatchEvent(new Event('focus')));
    expect(isAskedFor()).toBe(true);
    failWhole();

    await act(refresh);
    expect(isAskedFor()).toBe(true);
  });
});

test('no signature of an address reaches a report', () => {
  jest.mocked(reportMessage).mockClear();
  const uri = 'https://files.test/chat/b.jpg?token=secret';
  render(<Photo uri={uri} original />);
  fail('first');
  fail(`Failed to load ${uri}: 403 for GET /chat/b.jpg?token=secret`);
  expect(reportMessage).toHaveBeenCalledTimes(1);
  const [, report] = jest.mocked(reportMessage).mock.calls[0]!;
  expect(report).toMatchObject({
    extra: {
      source: 'https://files.test/chat/b.jpg',
      error: 'Failed to load https://files.test/chat/b.jpg 403 for GET /chat/b.jpg',
    },
  });
});

test('without an address nothing is drawn', () => {
  render(<Photo path={null} fallback={<Image />} />);
  expect(screen.toJSON()).toBeNull();
});

test('a photo that was on the screen does not fade in again in another view', () => {
  const transitions = [1, 2].map(() => {
    const { unmount } = render(<Photo path="listing/face.jpg" displayWidth={100} />);
    const { transition } = shown();
    unmount();
    return transition;
  });
  expect(transitions).toEqual([150, 0]);
});
