import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import { supabase } from '@/data/backend';
import { queryClient } from '@/data/query-client';
import { addListings } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { createAccount, openScreen, press, signInAsNewPerson } from '@/data/testing/people';

import {
  useInterestTopics,
  useMyActivityCounts,
  useMyProfileOverview,
  useProfile,
  usePublicProfileDetail,
  usePublicProfileListings,
  useReplaceProfileInterests,
  useUpdateProfileField,
  useUsernameChangeStatus,
} from '.';

const backend = withLocalBackend();

let userId = '';
beforeEach(async () => {
  restoreNetwork();
  userId = (await signInAsNewPerson(backend.current)).id;
});

test('a changed field shows wherever the profile does; refusals keep their words', async () => {
  const other = await createAccount(backend.current);
  await sql(`update profiles set username = 'ocupado' where id = $1`, other.id);
  const { result } = await openScreen(() => ({
    update: useUpdateProfileField(),
    names: [
      useProfile().data?.username,
      usePublicProfileDetail(userId).data?.username,
      useMyProfileOverview().data?.profile.username,
    ],
    availableAt: useUsernameChangeStatus().data?.available_at,
  }));
  const rename = (username: string) => press(() => result.current.update.mutateAsync({ username }));
  await waitFor(() => expect(result.current.names).not.toContain(undefined));

  expect(await rename('ocupado')).toMatchObject({ code: '23505' });
  const answer = holdAnswers(/profiles\?select/, 2);
  await rename('libre');
  await waitFor(() => expect(result.current.names[0]).toBe('libre'));
  answer();
  await waitFor(() => expect(result.current.names).toEqual(['libre', 'libre', 'libre']));
  await waitFor(() => expect(result.current.availableAt).toEqual(expect.any(String)));
  expect(await rename('otro')).toMatchObject({ message: 'username_change_cooldown' });

  await press(() => supabase.auth.signOut());
  restoreNetwork();
  expect(await rename('nadie')).toMatchObject({ message: 'authentication_required' });
  expect(countSent(/profiles\?id=/)).toBe(0);
});

test('interests come back in the order they were chosen', async () => {
  const { result } = await openScreen(() => ({
    topics: useInterestTopics().data,
    replace: useReplaceProfileInterests(),
    chosen: useProfile().data?.profile_interests,
  }));
  await waitFor(() => expect(result.current.topics && result.current.chosen).toBeDefined());
  const ids = [2, 0, 1].map((at) => result.current.topics![at]!.id);
  const expectChosen = () =>
    waitFor(() => {
      const ordered = [...result.current.chosen!].sort((a, b) => a.sort_order - b.sort_order);
      expect(ordered.map(({ interest_topics }) => interest_topics?.id)).toEqual(ids);
    });
  const answer = holdAnswers(/profiles\?select/, 2);
  await press(() => result.current.replace.mutateAsync(ids));
  await expectChosen();
  answer();
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));
  await expectChosen();
});

test('favourites count while their listing is on sale or sold; counts are all or nothing', async () => {
  const { id: sellerId } = await createAccount(backend.current);
  for (const status of ['active', 'sold', 'reserved', 'deleted']) {
    const [id] = await addListings(sellerId);
    await sql('insert into listing_favorites (user_id, listing_id) values ($1, $2)', userId, id);
    await sql('update listings set status = $1 where id = $2', status, id);
  }
  disturb(/listing_sales.*seller_id/, { status: 500 }, 2);
  const { result } = await openScreen(() => ({ ...useMyActivityCounts() }));
  await waitFor(() => expect(result.current).toMatchObject({ isError: true, data: undefined }));
  await press(() => result.current.refetch());
  await waitFor(() =>
    expect(result.current.data).toEqual({ favorites: 2, history: 0, purchases: 0, sales: 0 }),
  );
});

test.each([null, [], 'text'])('an overview of %j is a failure', async (body) => {
  disturb(/get_my_profile_overview/, { status: 200, body }, 2);
  const { result } = await openScreen(() => useMyProfileOverview().error);
  await waitFor(() => expect(result.current?.message).toBe('invalid_profile_overview'));
});

test('listings made in the same instant each appear once across pages', async () => {
  const ids = await addListings(userId, { count: 61 });
  await addListings(userId, { status: 'draft' });
  const { result } = await openScreen(() => ({ ...usePublicProfileListings(userId) }));
  await waitFor(() => expect(result.current.hasNextPage).toBe(true));
  await press(() => result.current.fetchNextPage());
  await press(() => result.current.fetchNextPage());
  await waitFor(() => expect(result.current.hasNextPage).toBe(false));
  const { pages } = result.current.data!;
  expect(pages.map(({ totalCount }) => totalCount)).toEqual([61, undefined, undefined]);
  expect(pages.flatMap(({ items }) => items.map(({ id }) => id))).toEqual(ids.sort().reverse());
});
