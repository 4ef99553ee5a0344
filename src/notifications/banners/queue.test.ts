import {
  dismissBanner,
  dismissOverflow,
  resetBanners,
  showBanner,
  subscribeBanners,
  type BannerSnapshot,
} from './queue';

let state: BannerSnapshot;
subscribeBanners((snapshot) => (state = snapshot));

const show = (title: string) =>
  showBanner({ dedupeKey: title, title, icon: 'star', tone: 'brand', href: '/' });
const titles = () => state.queue.map(({ title }) => title);

beforeEach(() => {
  jest.useFakeTimers({ now: 0 });
  resetBanners();
});
afterEach(() => jest.useRealTimers());

test('an event is accepted once in fifteen seconds, or again for the next person', () => {
  expect(show('A')).toBe(true);
  jest.setSystemTime(15_000);
  expect(show('A')).toBe(false);
  jest.setSystemTime(15_001);
  expect(show('A')).toBe(true);
  resetBanners();
  expect(state).toEqual({ queue: [], overflow: 0, visibleUntil: null });
  expect(show('A')).toBe(true);
});

test('a waiting banner shortens the one in front and then gets its full time', () => {
  show('A');
  expect(state.visibleUntil).toBe(4500);
  jest.setSystemTime(1000);
  show('B');
  expect(state.visibleUntil).toBe(2200);
  jest.setSystemTime(2200);
  dismissBanner(state.queue[0]!.id);
  expect([titles(), state.visibleUntil]).toEqual([['B'], 6700]);
});

test('a rush becomes a count, which more arrivals raise but do not prolong', () => {
  [...'ABCD'].forEach(show);
  expect([titles(), state.overflow]).toEqual([['A'], 3]);
  dismissBanner(state.queue[0]!.id);
  jest.setSystemTime(1000);
  show('E');
  expect(state).toEqual({ queue: [], overflow: 4, visibleUntil: 4500 });
  dismissOverflow();
  show('F');
  expect(titles()).toEqual(['F']);
});
