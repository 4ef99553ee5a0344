import { withLocalBackend } from '@/data/testing/local-backend';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';

import { act, waitFor } from '@testing-library/react-native';

import {
  numberedOffers,
  openBrowse,
  publishListings,
  rowsOf,
  untilLoaded,
} from '@/browse/testing/open-browse';
import { supabase } from '@/data/backend';
import { useSearchListings } from '@/data/listings/search';
import { queryClient } from '@/data/query-client';
import { profileKeys, profileOverviewQueryKey } from '@/data/query-keys';
import { press, signInAsNewPerson } from '@/data/testing/people';

import { recordListingView, useViewHistory } from '../history';
import {
  optimisticFavoriteCount,
  useFavorites,
  useFavoriteState,
  useToggleFavorite,
} from './favorites';

jest.mock('@/data/backend/session-storage', () => ({ sessionStorage: undefined }));
jest.mock('@/data/location/device-location', () => ({
  detectLocationOrDefault: () => new Promise(() => {}),
}));

const backend = withLocalBackend();
const WRITE = /listing_favorites\?(select=listing_id$|user_id=.*select=listing_id$)/;

let [userId, a, b, c] = ['', '', '', ''];

beforeEach(async () => {
  restoreNetwork();
  const listings = await publishListings(backend.current, numberedOffers(3));
  [a, b, c] = listings.map(({ id }) => id) as [string, string, string];
  userId = (await signInAsNewPerson(backend.current)).id;
  queryClient.clear();
});

/** Changes that the cache hears nothing of. */
const otherDevice = {
  favorite: (listing_id: string) =>
    supabase.from('listing_favorites').insert({ user_id: userId, listing_id }).throwOnError(),
  unfavorite: (listingId: string) =>
    supabase.from('listing_favorites').delete().eq('listing_id', listingId).throwOnError(),
};

/** The first listing as a feed, the history and the profile show it. */
async function openEverywhere() {
  await recordListingView(a);
  const { result } = await openBrowse(() => {
    const feed = useSearchListings();
    const row = rowsOf(feed).find(({ id }) => id === a);
    return {
      feed,
      row,
      history: useViewHistory().data,
      toggle: useToggleFavorite(a).mutateAsync,
      secondHeart: useToggleFavorite(a).mutateAsync,
    };
  });
  await untilLoaded(() => result.current.feed);
  await waitFor(() => expect(result.current.history).toHaveLength(1));
  const favorites = result.current.row!.favorite_count;
  queryClient.setQueryData(profileKeys.activityCounts(userId), { favorites });
  queryClient.setQueryData(profileOverviewQueryKey(userId), { activityCounts: { favorites } });
  return result;
}

async function expectEverywhere(
  screens: Awaited<ReturnType<typeof openEverywhere>>,
  isFavorited: boolean,
  count = Number(isFavorited),
) {
  await waitFor(() => {
    const { row, history } = screens.current;
    expect(row).toMatchObject({ is_favorited: isFavorited, favorite_count: count });
    expect(history![0]).toMatchObject({
      listing_favorites: isFavorited ? [{ user_id: userId }] : [],
      favorite_count: count,
    });
  });
  const counts = { favorites: count };
  expect(queryClient.getQueryData(profileKeys.activityCounts(userId))).toEqual(counts);
  expect(queryClient.getQueryData(profileOverviewQueryKey(userId))).toEqual({
    activityCounts: counts,
  });
}

test('a favorite shows everywhere before the answer, touches no other row and reads no feed', async () => {
  const screens = await openEverywhere();
  const others = () => rowsOf(screens.current.feed).filter(({ id }) => id !== a);
  const before = others();
  const release = holdAnswers(WRITE);
  let written: Promise<unknown>;
  act(() => void (written = screens.current.toggle(true)));
  await expectEverywhere(screens, true);
  release();
  expect(await press(() => written)).toEqual({ changed: true });
  await expectEverywhere(screens, true);
  others().forEach((row, index) => expect(row).toBe(before[index]));
  expect(countSent(/search_listings/)).toBe(1);
});

test.each([true, false])('a failed change to %s is taken back everywhere', async (target) => {
  if (!target) await otherDevice.favorite(a);
  const screens = await openEverywhere();
  disturb(WRITE, { status: 500 });
  expect(await press(() => screens.current.toggle(target))).toHaveProperty('message');
  await expectEverywhere(screens, !target);
});

test('quick presses on two hearts of one listing end as the last one asked', async () => {
  const screens = await openEverywhere();
  disturb(WRITE, { delayMs: 100 });
  const { toggle, secondHeart } = screens.current;
  await press(() => Promise.all([toggle(true), secondHeart(false)]));
  await expectEverywhere(screens, false);
  expect((await supabase.from('listing_favorites').select('listing_id')).data).toEqual([]);
});

test('what another device did already is no failure and is not counted again', async () => {
  const screens = await openEverywhere();
  await otherDevice.favorite(a);
  expect(await press(() => screens.current.toggle(true))).toEqual({ changed: false });
  await expectEverywhere(screens, true, 0);
});

describe('the heart of a card', () => {
  async function openCard() {
    const { result } = await openBrowse(() => {
      const feed = useSearchListings();
      const row = rowsOf(feed).find(({ id }) => id === a);
      const { data: isFilled = false } = useFavoriteState(row ? a : b, row?.is_favorited ?? false);
      const count = row && optimisticFavoriteCount(row.favorite_count, row.is_favorited, isFilled);
      return { feed, heart: { isFilled, count }, toggle: useToggleFavorite(a).mutateAsync };
    });
    await untilLoaded(() => result.current.feed);
    return result;
  }

  test('costs no request, and follows another device with the next refresh', async () => {
    const card = await openCard();
    expect(countSent(/listing_favorites/)).toBe(0);
    await otherDevice.favorite(a);
    await act(() => card.current.feed.refetch());
    await waitFor(() => expect(card.current.heart).toEqual({ isFilled: true, count: 1 }));
    await otherDevice.unfavorite(a);
    await act(() => card.current.feed.refetch());
    await waitFor(() => expect(card.current.heart).toEqual({ isFilled: false, count: 0 }));
  });

  test('ends filled when only the answer was lost', async () => {
    const card = await openCard();
    disturb(WRITE, 'answer-lost');
    expect(await press(() => card.current.toggle(true))).toHaveProperty('message');
    await waitFor(() => expect(card.current.heart).toEqual({ isFilled: true, count: 1 }));
  });
});

test.each([
  ['the first fails, the second succeeds', 1],
  ['both fail', 2],
])('of two removals only what failed comes back, to its place: %s', async (_, failures) => {
  for (const id of [c, b, a]) await otherDevice.favorite(id);
  const { result } = await openBrowse(() => ({
    ids: useFavorites().data?.map(({ id }) => id),
    removeA: useToggleFavorite(a).mutateAsync,
    removeB: useToggleFavorite(b).mutateAsync,
  }));
  await waitFor(() => expect(result.current.ids).toEqual([a, b, c]));

  // The list must be right without being read again.
  disturb(/listing_favorites\?select=created_at/, { status: 500 }, Infinity);
  disturb(WRITE, 'cut', failures);
  const { removeA, removeB } = result.current;
  await press(() => Promise.allSettled([removeA(false), removeB(false)]));
  await waitFor(() => expect(result.current.ids).toEqual(failures === 1 ? [a, c] : [a, b, c]));
});
