import { renderHook } from '@testing-library/react-native';

import { forgetPlaces } from './list-places';
import { useScrollMemory } from './useScrollMemory';

let mockScreen = '';
jest.mock('expo-router', () => ({
  useFocusEffect: jest.requireActual<typeof import('react')>('react').useEffect,
  useRoute: () => ({ key: mockScreen }),
}));

const HEADER = 300;

/** Opens a list of the screen, and answers how to scroll it, what else to ask and where it stands. */
function openList(screen: string, question: string, listKey?: string) {
  mockScreen = screen;
  let offset = 0;
  const list = {
    getAbsoluteLastScrollOffset: () => offset,
    getFirstItemOffset: () => HEADER,
    scrollToOffset: (to: { offset: number }) => (offset = to.offset),
  };
  const ref = { current: list };
  const { result, rerender, unmount } = renderHook(
    (asked: { question: string; listKey?: string }) =>
      useScrollMemory(ref as never, asked.question, asked.listKey),
    { initialProps: { question, listKey } },
  );
  const settle = () => jest.advanceTimersByTime(1000);
  settle();
  return {
    scroll(to: number) {
      offset = to;
      result.current.noteOffset(to);
    },
    ask(next: string, nextKey?: string) {
      rerender({ question: next, listKey: nextKey });
      settle();
    },
    place: () => offset,
    leave: unmount,
  };
}

beforeEach(() => {
  jest.useFakeTimers();
  forgetPlaces();
});
afterEach(() => jest.useRealTimers());

test('the way back leads to where the list was left, a new search to its top', () => {
  const sofas = openList('results-1', 'sofa');
  sofas.scroll(2400);
  sofas.leave();
  expect(openList('results-2', 'lamp').place()).toBe(0);
  expect(openList('results-3', 'sofa').place()).toBe(0);
  expect(openList('results-1', 'sofa').place()).toBe(2400);
});

test('another question begins at its top, but nothing moves under a finger in the header', () => {
  const list = openList('nearby', '10 km');
  list.scroll(120);
  list.ask('30 km');
  expect(list.place()).toBe(120);
  list.scroll(2400);
  list.ask('another city');
  expect(list.place()).toBe(0);
  list.ask('30 km');
  expect(list.place()).toBe(0);
});

test('the feeds of one screen keep a place each, until somebody else signs in', () => {
  const home = openList('home', 'for Ana', 'forYou');
  home.scroll(2400);
  home.ask('newest', 'recent');
  expect(home.place()).toBe(0);
  home.scroll(900);
  home.ask('for Ana', 'forYou');
  expect(home.place()).toBe(2400);
  home.leave();

  forgetPlaces();
  expect(openList('home', 'newest', 'recent').place()).toBe(0);
});
