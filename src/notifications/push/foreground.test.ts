import { resetBanners, showBanner, subscribeBanners, type QueuedBanner } from '../banners/queue';
import { setActiveConversation } from '../screen-context';
import { presentForegroundPush } from './foreground';

jest.mock('@/data/backend', () => ({}));

const PUSH = { title: 'Ana', body: 'Hola', data: { messageId: 'm', conversationId: 'c' } };

let banners: QueuedBanner[];
subscribeBanners(({ queue }) => (banners = queue));

beforeEach(() => {
  jest.useFakeTimers();
  resetBanners();
  setActiveConversation(null);
});
afterEach(() => jest.useRealTimers());

test('a push becomes a banner when the live feed stays silent', () => {
  expect(presentForegroundPush(PUSH)).toMatchObject({
    shouldShowBanner: false,
    shouldShowList: true,
  });
  jest.advanceTimersByTime(1199);
  expect(banners).toEqual([]);
  jest.advanceTimersByTime(1);
  expect(banners).toMatchObject([{ title: 'Ana', body: 'Hola', href: '/chat/c' }]);
});

test('it makes no second banner for what the feed has shown', () => {
  presentForegroundPush(PUSH);
  showBanner({ dedupeKey: 'message:m', title: 'Feed', icon: 'star', tone: 'brand', href: '/' });
  jest.runAllTimers();
  expect(banners).toMatchObject([{ title: 'Feed' }]);
});

test('it stays silent for the chat that is being read', () => {
  setActiveConversation('c');
  expect(presentForegroundPush(PUSH)).toMatchObject({
    shouldShowList: false,
    shouldPlaySound: false,
  });
  jest.runAllTimers();
  expect(banners).toEqual([]);
});
