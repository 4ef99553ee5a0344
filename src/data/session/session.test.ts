import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { AuthError } from '@supabase/supabase-js';
import { act, waitFor } from '@testing-library/react-native';
import * as Linking from 'expo-linking';
import { router } from 'expo-router';

import { authRedirectUrl, supabase } from '@/data/backend';
import { useListing, useMyDrafts } from '@/data/listings/detail';
import { useSearchListings } from '@/data/listings/search';
import { useProfile } from '@/data/profile-data';
import { addListings } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { createAccount, openScreen, press, signInAsNewPerson } from '@/data/testing/people';

import { useUserId } from '.';
import { createSessionFromUrl } from './callback';
import { appleRedirectUrl, purposeOfDeadLink, requestLink } from './mailed-links';
import { signOutIfEnded } from './useEndedSession';

jest.mock('expo-linking', () => ({
  addEventListener: jest.fn(() => ({ remove() {} })),
  getInitialURL: jest.fn(async () => null),
}));
jest.mock('expo-router', () => {
  const navigation = {
    isReady: () => true,
    getRootState: () => ({ routes: [{ state: {} }] }),
    getCurrentRoute: () => ({ name: 'index' }),
  };
  return { router: { push: jest.fn() }, useNavigationContainerRef: () => navigation };
});

const backend = withLocalBackend();

beforeEach(async () => {
  restoreNetwork();
  jest.clearAllMocks();
  await supabase.auth.signOut();
});

describe('when somebody else takes over', () => {
  test.each([
    ['signs in', () => signInAsNewPerson(backend.current)],
    ['signs out', () => press(() => supabase.auth.signOut())],
  ])('and %s, open screens never draw what the person before could see', async (_, takeOver) => {
    const ana = await signInAsNewPerson(backend.current);
    const [draftId] = await addListings(ana.id, { status: 'draft', title: 'Secreto' });
    const drawn: { userId: string | null; shown: string }[] = [];
    const { result } = await openScreen(() => {
      const reads = [useProfile(), useMyDrafts(), useListing(draftId)];
      drawn.push({ userId: useUserId(), shown: JSON.stringify(reads.map(({ data }) => data)) });
      return reads.map(({ status }) => status);
    });
    await waitFor(() => expect(result.current).toEqual(['success', 'success', 'success']));

    await takeOver();
    await waitFor(() => expect(drawn.at(-1)!.shown).toMatch(/null\]$/));
    const forOthers = drawn.filter(({ userId }) => userId !== ana.id).map(({ shown }) => shown);
    expect(forOthers.join()).not.toMatch(new RegExp(`Secreto|${ana.id}`));
  });

  test('an answer that was on its way is dropped, and its screen reads anew', async () => {
    const ana = await signInAsNewPerson(backend.current);
    const [listingId] = await addListings(ana.id, { title: 'Antes' });
    const answer = holdAnswers(/rest\/v1\/listings/);
    const titles = new Set<unknown>();
    await openScreen(() => titles.add(useListing(listingId).data?.title));
    await signInAsNewPerson(backend.current);
    await waitFor(() => expect(titles).toContain('Antes'));
    expect(countSent(/rest\/v1\/listings/)).toBe(2);
    answer();
  });

  test('former results that stood in for a search go too', async () => {
    const [listingId] = await addListings((await createAccount(backend.current)).id, {
      title: 'Sombrero',
    });
    const ana = await signInAsNewPerson(backend.current);
    await sql(
      'insert into listing_favorites (user_id, listing_id) values ($1, $2)',
      ana.id,
      listingId,
    );
    const { result, rerender } = await openScreen(
      (query: string) => useSearchListings({ query }).data?.pages[0],
      'sombre' as string,
    );
    await waitFor(() => expect(result.current).toMatchObject([{ is_favorited: true }]));
    const answer = holdAnswers(/search_listings/, 2);
    rerender('sombrero');

    await signInAsNewPerson(backend.current);
    await waitFor(() => expect(result.current).toBeUndefined());
    answer();
    await waitFor(() => expect(result.current).toMatchObject([{ is_favorited: false }]));
  });
});

test('an account that was banned meanwhile is signed out', async () => {
  await signInAsNewPerson(backend.current);
  disturb(/auth\/v1\/user$/, { status: 403, body: { error_code: 'user_banned' } });
  await press(signOutIfEnded);
  expect((await supabase.auth.getSession()).data.session).toBeNull();
});

describe('links', () => {
  const EXCHANGE = /grant_type=pkce/;

  /** Somebody who forgot the password, and where the link in their mail leads. */
  async function askForRecovery() {
    const { url } = backend.current;
    const { id, email } = await createAccount(backend.current);
    const { token } = await (await fetch(`${url}/captcha/token`, { method: 'POST' })).json();
    const redirectTo = authRedirectUrl();
    await supabase.auth.resetPasswordForEmail(email, { redirectTo, captchaToken: token });
    const [mail] = await (await fetch(`${url}/inbox?to=${encodeURIComponent(email)}`)).json();
    const { headers } = await fetch(mail.link, { redirect: 'manual' });
    return { id, link: headers.get('location')! };
  }

  test('the link that opens the app signs in and leads to the new password', async () => {
    const { id, link } = await askForRecovery();
    jest.mocked(Linking.getInitialURL).mockResolvedValueOnce(link);
    const { result } = await openScreen(useUserId);
    await waitFor(() => expect(result.current).toBe(id));
    expect(jest.mocked(router.push).mock.calls).toEqual([['/(auth)/reset-password']]);
  });

  test('a link that arrives twice at once is exchanged once; used up, it changes nothing', async () => {
    const { id, link } = await askForRecovery();
    const { result } = await openScreen(useUserId);
    const [, arrive] = jest.mocked(Linking.addEventListener).mock.lastCall!;
    act(() => arrive({ url: link }));
    expect(await press(() => createSessionFromUrl(link))).toBe(true);
    expect([result.current, countSent(EXCHANGE)]).toEqual([id, 1]);

    expect(await press(() => createSessionFromUrl(link))).toHaveProperty('message');
    expect(result.current).toBe(id);
  });

  test('a used link that the phone hands over at a later start opens nothing', async () => {
    const { link } = await askForRecovery();
    const FORM = '/(auth)/reset-password';
    const DEAD = '/(auth)/invalid-link?purpose=recovery';
    const expectOpened = (...screens: string[]) =>
      waitFor(() => expect(jest.mocked(router.push).mock.calls.flat()).toEqual(screens));
    async function start() {
      jest.mocked(Linking.getInitialURL).mockResolvedValueOnce(link);
      const { unmount } = await openScreen(useUserId);
      const [, arrive] = jest.mocked(Linking.addEventListener).mock.lastCall!;
      return { unmount, tap: (url: string) => act(() => arrive({ url })) };
    }
    const first = await start();
    await expectOpened(FORM);
    first.tap(`${authRedirectUrl()}?code=newer`);
    await expectOpened(FORM, DEAD);
    first.unmount();

    const later = await start();
    later.tap(link);
    await expectOpened(FORM, DEAD, DEAD);
  });

  const signupUrl = `${authRedirectUrl()}?link=signup`;
  const [refused, openedElsewhere] = [new Error('otp_expired'), new AuthError('')];
  test.each([
    ['a link for a new password', authRedirectUrl(), openedElsewhere, true, 'recovery'],
    ['a failed return from Apple', appleRedirectUrl(), openedElsewhere, false, undefined],
    ['a used sign-up link', signupUrl, refused, false, 'signup'],
    ['a member’s used sign-up link', signupUrl, refused, true, undefined],
    ['a sign-up link of another browser', signupUrl, openedElsewhere, true, 'signup'],
  ])('%s', (_, address, failure, isSignedIn, purpose) => {
    expect(purposeOfDeadLink(address, failure, isSignedIn)).toBe(purpose);
  });

  test('two mails that are asked for at once leave the client its storage', async () => {
    const storage = supabase.auth['storage'];
    const request = async () => ({ error: null });
    await Promise.all([requestLink('signup', request), requestLink('recovery', request)]);
    expect(supabase.auth['storage']).toBe(storage);
  });
});
