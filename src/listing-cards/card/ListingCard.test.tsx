import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';

import { feedRow } from '@/browse/testing/rows';
import { readingAnew } from '@/data/listings/feed';
import { prefetchPhotos } from '@/data/media/variants';
import Localisation from '@/ui/i18n';

import {
  distanceForBadge,
  isFreshToday,
  listingCardProps,
  photoRatio,
  trustedRate,
  type ListingCardProps,
} from './listing-card';
import { ListingCard } from './ListingCard';

const mockPush = jest.fn();
const mockOpen = jest.fn();
let mockUserId: string | null;

jest.mock('expo-router', () => ({ useRouter: () => ({ push: mockPush }) }));
jest.mock('../useOpenListing', () => ({ useOpenListing: () => mockOpen }));
jest.mock('@/data/session', () => ({ useUserId: () => mockUserId }));
jest.mock('@/data/backend', () => ({ publicPhotoUrl: (path: string) => path, mediaBase: '' }));
jest.mock('@/data/media/variants', () => ({
  ...jest.requireActual('@/data/media/variants'),
  prefetchPhotos: jest.fn(),
}));

beforeEach(() => {
  jest.clearAllMocks();
  Localisation.setLanguage('es-MX');
  mockUserId = 'luis';
});

async function show(changes: Partial<ListingCardProps> = {}) {
  const cache = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } });
  render(
    <QueryClientProvider client={cache}>
      <ListingCard {...listingCardProps(feedRow())} {...changes} />
    </QueryClientProvider>,
  );
  return screen.findByRole('button', { name: 'Silla' });
}

const heartButton = () => screen.queryByRole('button', { name: /favoritos\./ });

test.each([
  [1000, 2000, 0.8],
  [3000, 1000, 1.25],
  [1100, 1000, 1.1],
  [1000, null, 1],
  [-4, 3, 1],
])('a cover of %s by %s gets the ratio %s', (width, height, ratio) => {
  expect(photoRatio(width, height)).toBe(ratio);
});

test.each([
  [3, 3, 100],
  [2, 2, null],
  [10, 9, 90],
  [19, 17, null],
  [199, 179, 90],
  [0, 0, null],
])('%s reviews with %s good ones show the trust %s', (reviews, good, rate) => {
  expect(trustedRate(reviews, good)).toBe(rate);
});

test.each([
  [9_999, 10_000, 9_999],
  [10_000, 10_000, undefined],
  [12_000, undefined, 12_000],
  [0, 10_000, 0],
  [null, 10_000, undefined],
])('%s m with the cutoff %s shows as %s', (distance, cutoff, shown) => {
  expect(distanceForBadge(distance, cutoff)).toBe(shown);
});

test.each([
  ['2026-03-01T12:01:00Z', true],
  ['2026-03-01T12:00:00Z', false],
  ['2026-03-02T12:01:00Z', false],
])('at noon on 2 March, %s is new: %s', (createdAt, isFresh) => {
  expect(isFreshToday(createdAt, Date.parse('2026-03-02T12:00:00Z'))).toBe(isFresh);
});

test('a card is new for as long as it is looked at, and until its feed is read anew', async () => {
  const cache = new QueryClient();
  cache.setQueryData(['feed'], { pages: [[]], pageParams: [0] });
  const now = Date.now();
  await show({ createdAt: new Date(now - 60_000).toISOString() });
  const clock = jest.spyOn(Date, 'now').mockReturnValue(now + 86_400_000);
  act(() =>
    jest.mocked(AppState.addEventListener).mock.calls.forEach(([, hear]) => hear('active')),
  );
  expect(screen.getByText('Nuevo hoy')).toBeOnTheScreen();

  const { renew } = readingAnew(cache, ['feed'], async () => [], 0);
  await act(() => renew(0, () => true));
  expect(screen.queryByText('Nuevo hoy')).toBeNull();
  clock.mockRestore();
});

test.each([
  [undefined, ['Nuevo hoy', '3 interesados', '2 km']],
  ['reserved', ['Apartado', '2 km']],
  ['sold', ['Vendido']],
])('the status %s shows %j', async (status, marks) => {
  const createdAt = new Date(Date.now() - 60_000).toISOString();
  await show({ status, createdAt, wantCount: 3, distanceM: 2000 });
  const possible = ['Apartado', 'Vendido', 'Nuevo hoy', '3 interesados', '2 km'];
  expect(possible.filter((mark) => screen.queryByText(mark))).toEqual(marks);
  expect(heartButton() !== null).toBe(status === undefined);
});

test.each([
  [0, 300, ['Gratis', '$300']],
  [250, 250, ['$250']],
])('the price %s after %s reads %j', async (priceMxn, originalPriceMxn, texts) => {
  await show({ priceMxn, originalPriceMxn });
  expect(screen.getAllByText(/Gratis|\$/).map(({ props }) => props.children)).toEqual(texts);
});

test('its seller sees the count and no button', async () => {
  mockUserId = 'ana';
  await show({ favoriteCount: 1 });
  expect(screen.getByLabelText('1 favorito')).toBeOnTheScreen();
  expect(heartButton()).toBeNull();
});

test('the heart sends a guest to sign in and opens nothing', async () => {
  mockUserId = null;
  await show();
  fireEvent.press(heartButton()!, { stopPropagation() {} });
  expect(mockPush.mock.calls).toEqual([['/(auth)/welcome']]);
  expect(mockOpen).not.toHaveBeenCalled();
});

test('a press warms the next five photos and opens the listing', async () => {
  fireEvent.press(await show({ photoPaths: [...'abcdefgh'] }));
  expect(prefetchPhotos).toHaveBeenCalledWith([...'bcdef'], expect.any(Number));
  expect(mockOpen).toHaveBeenCalledWith('silla');
});
