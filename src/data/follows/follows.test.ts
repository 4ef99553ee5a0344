import { sql, withLocalBackend } from '../testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import { addListings } from '../testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '../testing/network';
import { createAccount, openScreen, press, signInAsNewPerson } from '../testing/people';
import {
  isFollowListsPrivate,
  useFollowList,
  useIsFollowing,
  usePublicProfileHeader,
  useToggleFollow,
} from '.';
import { useFollowingFeed } from './following-feed';

const backend = withLocalBackend();
const FOLLOWS = /user_follows/;

let me = '';
let seller = '';

beforeEach(async () => {
  restoreNetwork();
  seller = (await createAccount(backend.current)).id;
  me = (await signInAsNewPerson(backend.current)).id;
});

const addFollow = (follower: string, followed: string) =>
  sql('insert into user_follows (follower_id, following_id) values ($1, $2)', follower, followed);

async function openButton(initialIsFollowing?: boolean) {
  const { result } = await openScreen(() => ({
    state: { ...useIsFollowing(seller, initialIsFollowing) },
    toggle: useToggleFollow(seller),
  }));
  return {
    state: () => result.current.state,
    set: (follow: boolean) => press(() => result.current.toggle.mutateAsync(follow)),
  };
}

test('following somebody whom another device follows already succeeds', async () => {
  const button = await openButton(false);
  await addFollow(me, seller);
  expect(countSent(FOLLOWS)).toBe(0);
  expect(await button.set(true)).toBeUndefined();
  await waitFor(() => expect(button.state()).toMatchObject({ data: true, isFetching: false }));
});

test('a failed unfollow shows the person as followed again before anything is read', async () => {
  await addFollow(me, seller);
  const button = await openButton(true);
  disturb(FOLLOWS, { status: 500 }, 2);
  const release = holdAnswers(FOLLOWS);
  expect(await button.set(false)).toMatchObject({ message: 'unavailable' });
  await waitFor(() => expect(button.state()).toMatchObject({ data: true, isFetching: true }));
  release();
});

test('a failed follow whose state was never read does not stay on show', async () => {
  disturb(FOLLOWS, { status: 500 }, Infinity);
  const button = await openButton();
  await button.set(true);
  await waitFor(() => expect(button.state()).toMatchObject({ isError: true, data: undefined }));
});

test('a follow whose answer was lost is no failure', async () => {
  const button = await openButton(false);
  disturb(FOLLOWS, 'answer-lost');
  expect(await button.set(true)).toBeUndefined();
  await waitFor(() => expect(button.state()).toMatchObject({ data: true, isFetching: false }));
});

test('a follow fills the feed, page by page, and leaves an open list as it is', async () => {
  const listingIds = await addListings(seller, { count: 25 });
  const { result } = await openScreen(() => ({
    feed: { ...useFollowingFeed() },
    list: { ...useFollowList('following') },
    toggle: useToggleFollow(seller),
  }));
  const shown = () => result.current.feed.data?.pages.flat().map(({ id }) => id);
  await waitFor(() => expect([shown(), result.current.list.data]).toEqual([[], []]));

  await press(() => result.current.toggle.mutateAsync(true));
  await waitFor(() => expect(shown()).toHaveLength(20));
  await press(() => result.current.feed.fetchNextPage());
  await waitFor(() => expect(shown()!.sort()).toEqual(listingIds.sort()));
  expect(result.current.feed.hasNextPage).toBe(false);
  expect(result.current.list).toMatchObject({ data: [], isStale: true, isFetching: false });
});

test("somebody's twenty followers are counted, and their list ends on an empty page", async () => {
  for (let count = 0; count < 20; count++) {
    await addFollow((await createAccount(backend.current)).id, seller);
  }
  const { result } = await openScreen(() => ({
    list: { ...useFollowList('followers', seller) },
    header: usePublicProfileHeader(seller).data,
  }));
  await waitFor(() => expect(result.current.list.hasNextPage).toBe(true));
  await press(() => result.current.list.fetchNextPage());
  await waitFor(() => expect(result.current.list.hasNextPage).toBe(false));
  expect(result.current.list.data).toHaveLength(20);
  await waitFor(() => expect(result.current.header).toMatchObject({ follower_count: 20 }));
});

test.each([
  ['follow_lists_private', true, 1],
  ['unavailable', false, 3],
])(
  'a list that fails with "%s" is private: %s, after %i tries',
  async (message, isPrivate, tries) => {
    disturb(/get_follow_list/, { status: 400, body: { message } }, Infinity);
    const { result } = await openScreen(() => useFollowList('followers', seller).error);
    await waitFor(() => expect(result.current).not.toBeNull());
    expect(isFollowListsPrivate(result.current)).toBe(isPrivate);
    expect(countSent(/get_follow_list/)).toBe(tries);
  },
);
