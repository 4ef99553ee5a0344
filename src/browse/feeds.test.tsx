import { withLocalBackend } from '@/data/testing/local-backend';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';

import AsyncStorage from '@react-native-async-storage/async-storage';
import { focusManager, onlineManager } from '@tanstack/react-query';
import { act, waitFor } from '@testing-library/react-native';

import { supabase } from '@/data/backend';
import { invalidate } from '@/data/invalidate';
import { useSearchListings } from '@/data/listings/search';
import { queryClient } from '@/data/query-client';
import { discoveryKeys } from '@/data/query-keys';
import { useCategories } from '@/data/taxonomy';
import { press, signInAsNewPerson } from '@/data/testing/people';
import { useToggleFavorite } from '@/listing-cards/favorites/favorites';
import { useEndlessFeed, type GridList } from '@/listing-cards/grid/useEndlessFeed';
import { useFreshTop } from '@/listing-cards/grid/useFreshTop';
import {
  useMarkNotInterested,
  useUndoNotInterested,
} from '@/listing-cards/not-interested/not-interested';

import { useHomeFeeds } from './home/useHomeFeeds';
import { useHomeRecommendations, useSavedFirstPage } from './recommendations/home-feed';
import { HOME_SNAPSHOT_STORAGE_KEY } from './recommendations/stored-home-snapshot';
import {
  idsOf,
  numberedOffers,
  openBrowse,
  publishListings,
  readOn,
  untilLoaded,
} from './testing/open-browse';

jest.mock('@/data/backend/session-storage', () => ({ sessionStorage: undefined }));
const mockScreen = new EventTarget();
jest.mock('expo-router', () => {
  const addListener = (event: string, hear: () => void) => {
    mockScreen.addEventListener(event, hear);
    return () => mockScreen.removeEventListener(event, hear);
  };
  const navigation = { addListener };
  return { ...jest.requireActual('expo-router'), useNavigation: () => navigation };
});
jest.mock('@/data/location/device-location', () => ({
  detectLocationOrDefault: () => new Promise(() => {}),
}));

const backend = withLocalBackend();
const HOME_FEED = /recommend_home_listings/;

/** Newest first. */
let all: string[] = [];

beforeAll(async () => {
  const listings = await publishListings(backend.current, numberedOffers(420));
  all = listings.map(({ id }) => id).reverse();
});

beforeEach(async () => {
  await signInAsNewPerson(backend.current);
  await AsyncStorage.clear();
  queryClient.clear();
  restoreNetwork();
});
afterEach(() => jest.restoreAllMocks());

const useActions = () => ({
  hide: useMarkNotInterested().mutateAsync,
  undo: useUndoNotInterested().mutateAsync,
  favorite: useToggleFavorite(all[0]!).mutateAsync,
});

const allBut = (...hidden: string[]) => all.filter((id) => !hidden.includes(id)).sort();

describe.each([
  ['the personal feed', useHomeRecommendations, HOME_FEED],
  ['a search', useSearchListings, /search_listings/],
] as const)('%s', (_, useFeed, address) => {
  async function open() {
    const { result } = await openBrowse(() => ({ feed: useFeed(), ...useActions() }));
    const feed = () => result.current.feed;
    await untilLoaded(feed);
    return { result, feed };
  }

  test('has every listing once through a refresh, hiding and more than twenty pages', async () => {
    const { result, feed } = await open();
    await readOn(feed, 2);
    await act(() => feed().refetch());
    await waitFor(() => expect(idsOf(feed())).toEqual(all.slice(0, 20)));

    const hidden: string[] = [];
    for (const pages of [0, 5, 8]) {
      await readOn(feed, pages);
      hidden.push(idsOf(feed()).at(-1)!);
      await press(() => result.current.hide(hidden.at(-1)!));
    }
    await readOn(feed);
    expect(idsOf(feed()).sort()).toEqual(allBut(...hidden));
  });

  test('skips nothing after a hiding that failed', async () => {
    const { result, feed } = await open();
    await readOn(feed, 19);
    disturb(/mark_listing_not_interested/, 'cut');
    await press(() => result.current.hide(all[399]!));
    await readOn(feed);
    expect(idsOf(feed()).sort()).toEqual(allBut(all[399]!));
  });

  test('a page under way does not bring a hidden listing back, but the undo does', async () => {
    const { result, feed } = await open();
    const release = holdAnswers(address);
    act(() => void feed().fetchNextPage());
    await waitFor(() => expect(countSent(address)).toBe(2));
    await press(() => result.current.hide(all[3]!));
    release();
    await waitFor(() => expect(idsOf(feed())).toHaveLength(39));
    expect(idsOf(feed())).not.toContain(all[3]);

    await press(() => result.current.undo(all[3]!));
    await waitFor(() => expect(idsOf(feed())).toEqual(all.slice(0, 40)));
  });

  test('a refresh that a heart interrupts still reads the first page alone', async () => {
    const { result, feed } = await open();
    await readOn(feed, 2);
    const release = holdAnswers(address);
    act(() => void feed().refetch());
    await waitFor(() => expect(countSent(address)).toBe(4));
    await press(() => result.current.favorite(true));
    release();
    await waitFor(() => expect(idsOf(feed())).toEqual(all.slice(0, 20)));
    expect(countSent(address)).toBe(5);
  });

  test('a heart does not throw away the page under way', async () => {
    const { result, feed } = await open();
    const release = holdAnswers(address);
    act(() => void feed().fetchNextPage());
    await waitFor(() => expect(countSent(address)).toBe(2));
    await press(() => result.current.favorite(true));
    release();
    await waitFor(() => expect(idsOf(feed())).toEqual(all.slice(0, 40)));
    expect(feed().data!.pages[0]![0]!.is_favorited).toBe(true);
  });
});

describe('a long feed of a minute ago', () => {
  const place = { isInView: true, isAtTop: true };

  async function openLongFeed() {
    Object.assign(place, { isInView: true, isAtTop: true });
    const { result, rerender } = await openBrowse(() => {
      const feed = useSearchListings({}, { enabled: place.isInView });
      useFreshTop(feed, '', () => place.isAtTop);
      return { feed, ...useActions() };
    });
    const feed = () => result.current.feed;
    await readOn(feed, 2);
    const [query] = queryClient.getQueryCache().findAll({ queryKey: discoveryKeys.searchAll });
    const dataUpdatedAt = Date.now() - 60_000;
    query!.setState({ dataUpdatedAt });
    await waitFor(() => expect(feed().dataUpdatedAt).toBe(dataUpdatedAt));
    const show = (isInView: boolean) => {
      place.isInView = isInView;
      rerender(undefined);
    };
    return { result, feed, show };
  }
  type Screen = Awaited<ReturnType<typeof openLongFeed>>;

  const pressTab = () => void mockScreen.dispatchEvent(new Event('tabPress'));

  const after = (minutes: number, comeBack: () => unknown) => () => {
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + minutes * 60_000);
    comeBack();
  };
  const returnToApp = () => focusManager.onFocus();
  const returnToScreen = () => mockScreen.dispatchEvent(new Event('focus'));
  function returnAfterWrite() {
    invalidate(queryClient, [discoveryKeys.searchAll]);
    returnToScreen();
  }
  const findNetwork = () => [false, true].forEach((isUp) => onlineManager.setOnline(isUp));
  /** As for members, whose session has run out and can't be renewed at once. */
  function returnToLostNetwork() {
    if (place.isAtTop) disturb(/search_listings/, 'cut');
    returnToApp();
  }

  test.each<[string, (screen: Screen) => void, reads: number]>([
    ['when it is shown again', ({ show }) => [false, true].forEach(show), 1],
    ['when its tab is pressed', pressTab, 1],
    ['when the app returns after an hour', after(60, returnToApp), 1],
    ['but not when it returns after a minute', after(1, returnToApp), 0],
    ['when its screen returns after an hour', after(60, returnToScreen), 1],
    ['when its screen returns after a write that changed it', returnAfterWrite, 1],
    ['when the network returns after an hour', after(60, findNetwork), 1],
    ['when the first request after an hour fails', after(60, returnToLostNetwork), 2],
  ])('is read from its start at its top %s', async (_, comeBack, reads) => {
    const screen = await openLongFeed();
    place.isAtTop = false;
    comeBack(screen);
    await untilLoaded(screen.feed);
    expect(countSent(/search_listings/)).toBe(3);

    place.isAtTop = true;
    comeBack(screen);
    await waitFor(() => expect(countSent(/search_listings/)).toBe(3 + reads));
    await waitFor(() => expect(idsOf(screen.feed())).toHaveLength(reads ? 20 : 60));
  });

  test.each<[string, (screen: Screen) => Promise<unknown>]>([
    ['a further page', ({ feed }) => feed().fetchNextPage()],
    ['its start, asked for before the write,', ({ feed }) => feed().refetch()],
  ])('is read again after a write, though %s has come since', async (_, read) => {
    const screen = await openLongFeed();
    const release = holdAnswers(/search_listings/);
    const answer = read(screen);
    await waitFor(() => expect(countSent(/search_listings/)).toBe(4));
    invalidate(queryClient, [discoveryKeys.searchAll]);
    release();
    await act(() => answer);
    returnToScreen();
    await waitFor(() => expect(countSent(/search_listings/)).toBe(5));
    await waitFor(() => expect(idsOf(screen.feed())).toHaveLength(20));
  });

  test.each<[string, (screen: Screen) => Promise<unknown>, isOnline?: boolean]>([
    ['a further page failed', ({ feed }) => feed().fetchNextPage()],
    ['a refresh failed', ({ feed }) => feed().refetch()],
    ['a refresh found no network', ({ feed }) => feed().refetch(), false],
  ])('stays where somebody reads on after %s', async (_, read, isOnline = true) => {
    const screen = await openLongFeed();
    place.isAtTop = false;
    disturb(/search_listings/, 'cut', Infinity);
    onlineManager.setOnline(isOnline);
    await act(() => read(screen));
    restoreNetwork();
    act(() => [findNetwork, returnToApp, returnToScreen].forEach((comeBack) => comeBack()));
    [false, true].forEach(screen.show);
    await waitFor(() => expect(queryClient.isFetching()).toBe(0));
    expect(idsOf(screen.feed())).toHaveLength(60);
    expect(countSent(/search_listings/)).toBe(0);
  });

  test('takes no answer from before a change, though its tab is pressed again after it', async () => {
    const { result, feed } = await openLongFeed();
    const release = holdAnswers(/search_listings/);
    pressTab();
    await waitFor(() => expect(countSent(/search_listings/)).toBe(4));
    await press(() => result.current.hide(all[0]!));
    pressTab();
    release();
    await waitFor(() => expect(idsOf(feed())).toHaveLength(20));
    expect(idsOf(feed())).not.toContain(all[0]);
  });

  test.each<[string, (screen: Screen) => unknown]>([
    ['scrolled on', () => (place.isAtTop = false)],
    ['pressed a heart', ({ result }) => press(() => result.current.favorite(true))],
  ])('stays when somebody has %s before the answer', async (_, touch) => {
    const screen = await openLongFeed();
    const release = holdAnswers(/search_listings/);
    pressTab();
    await waitFor(() => expect(countSent(/search_listings/)).toBe(4));
    await touch(screen);
    release();
    await waitFor(() => expect(queryClient.isFetching()).toBe(0));
    expect(idsOf(screen.feed())).toHaveLength(60);
    expect(countSent(/search_listings/)).toBe(4);
  });
});

test('each page of a run is reported once, and again only if that failed', async () => {
  const calls = jest.spyOn(supabase, 'rpc');
  const firstPositions = () =>
    calls.mock.calls.flatMap(([, values]: any[]) => values.p_events?.[0].position ?? []);
  const { result } = await openBrowse(useHomeRecommendations);
  await waitFor(() => expect(countSent(/record_recommendation_events/)).toBe(1));

  disturb(/record_recommendation_events/, 'cut');
  await readOn(() => result.current, 1);
  await waitFor(() => expect(countSent(/record_recommendation_events/)).toBe(2));
  await readOn(() => result.current, 1);
  await waitFor(() => expect(firstPositions()).toEqual([0, 20, 20, 40]));

  await act(() => result.current.refetch());
  await readOn(() => result.current, 3);
  await waitFor(() => expect(firstPositions()).toEqual([0, 20, 20, 40, 60]));
});

test('the newest listings stand in for a personal feed that fails', async () => {
  disturb(HOME_FEED, { status: 500 }, Infinity);
  const { result } = await openBrowse(() => useHomeFeeds('forYou'));
  await waitFor(() => expect(idsOf(result.current.feeds.forYou)).toEqual(all.slice(0, 20)));

  restoreNetwork();
  const release = holdAnswers(HOME_FEED);
  act(() => void result.current.personal.refetch());
  await waitFor(() => expect(result.current.personal.isFetching).toBe(true));
  expect(idsOf(result.current.feeds.forYou)).toEqual(all.slice(0, 20));
  release();
  await waitFor(() => expect(result.current.feeds.forYou).toBe(result.current.personal));
});

describe('a start from the stored page', () => {
  function useHome() {
    const feed = useHomeRecommendations();
    const { data: categories } = useCategories();
    useSavedFirstPage(feed, categories);
    return { feed, categories, ...useActions() };
  }

  const stored = async () => JSON.parse((await AsyncStorage.getItem(HOME_SNAPSHOT_STORAGE_KEY))!);

  /** A visit an hour ago, in which one listing was hidden. */
  beforeEach(async () => {
    const { result, unmount } = await openBrowse(useHome);
    await untilLoaded(() => result.current.feed);
    await press(() => result.current.hide(all[19]!));
    await waitFor(async () => {
      expect((await stored()).listings).toHaveLength(19);
      expect((await stored()).categories).not.toBeNull();
    });
    unmount();
    const old = { ...(await stored()), savedAt: Date.now() - 3_600_000 };
    old.listings[1].title = 'Título de antes';
    await AsyncStorage.setItem(HOME_SNAPSHOT_STORAGE_KEY, JSON.stringify(old));
    queryClient.clear();
    restoreNetwork();
  });

  test('shows it without the backend, does not renew it, and can go on from it', async () => {
    const before = await stored();
    disturb(HOME_FEED, 'cut', 2);
    const { result } = await openBrowse(useHome);
    expect(idsOf(result.current.feed)).toEqual(all.slice(0, 19));
    await waitFor(() => expect(result.current.feed.isError).toBe(true));
    expect(await stored()).toEqual(before);
    expect(countSent(/record_recommendation_events/)).toBe(0);

    await readOn(() => result.current.feed, 1);
    expect(idsOf(result.current.feed)).toHaveLength(39);
  });

  test('is brought up to date although a heart was pressed at once', async () => {
    const release = holdAnswers(HOME_FEED);
    const { result } = await openBrowse(useHome);
    await waitFor(() => expect(countSent(HOME_FEED)).toBe(1));
    await press(() => result.current.favorite(true));
    release();
    await waitFor(async () => expect((await stored()).listings[1].title).toBe('Cosa 419'));
    expect((await stored()).listings[0].is_favorited).toBe(true);
  });

  test('is refreshed, not continued, when the grid asks for more during a write', async () => {
    const release = holdAnswers(HOME_FEED);
    const answerHeart = holdAnswers(/listing_favorites/);
    const list: GridList = { current: null };
    const { result } = await openBrowse(() => {
      const home = useHome();
      return { ...home, ...useEndlessFeed(home.feed, list) };
    });
    await waitFor(() => expect(countSent(HOME_FEED)).toBe(1));
    act(() => void result.current.favorite(true));
    await waitFor(() => expect(result.current.feed.data!.pages[0]![0]!.is_favorited).toBe(true));
    act(() => result.current.loadMore());
    expect(queryClient.isFetching({ queryKey: discoveryKeys.homeAll })).toBe(0);

    release();
    answerHeart();
    await waitFor(() => expect(result.current.feed.data!.pages[0]![1]!.title).toBe('Cosa 419'));
    await untilLoaded(() => result.current.feed);
    act(() => result.current.loadMore());
    await waitFor(() => expect(idsOf(result.current.feed)).toHaveLength(40));
  });

  test('shows the stored categories with their short names, then reads their kinds', async () => {
    const release = holdAnswers(/categories/);
    const { result } = await openBrowse(useHome);
    expect(Object.keys(result.current.categories![0]!)).toEqual([
      'id',
      'slug',
      'name_es',
      'name_en',
      'short_es',
      'short_en',
    ]);
    release();
    await waitFor(() => expect(result.current.categories![0]).toHaveProperty('kind'));
  });

  test('is never shown to somebody else', async () => {
    await signInAsNewPerson(backend.current);
    const release = holdAnswers(HOME_FEED);
    const { result } = await openBrowse(useHome);
    expect(result.current.feed.data).toBeUndefined();
    expect(await stored()).toBeNull();
    release();
    await untilLoaded(() => result.current.feed);
  });
});
