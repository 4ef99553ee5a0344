import { withLocalBackend } from '@/data/testing/local-backend';

import AsyncStorage from '@react-native-async-storage/async-storage';
import { waitFor } from '@testing-library/react-native';

import { supabase } from '@/data/backend';
import { signOutLocally } from '@/data/session/sign-out-locally';
import { countSent, disturb, holdAnswers, restoreNetwork, sentTo } from '@/data/testing/network';
import { signInAsNewPerson } from '@/data/testing/people';

import { signOut } from './sign-out';

jest.mock('expo-device', () => ({ isDevice: true }));

const backend = withLocalBackend();

test('pushes and presence end while the session lasts, and their failure stops nothing', async () => {
  const { id: userId } = await signInAsNewPerson(backend.current);
  await AsyncStorage.setItem('brivola:push-token', JSON.stringify({ userId, token: 'token' }));
  restoreNetwork();
  disturb(/push_tokens|leave_user_presence/, { status: 500 }, 2);

  await signOut();
  expect(sentTo.map((address) => address.split('/').pop())).toEqual([
    'push_tokens?token=eq.token',
    'leave_user_presence',
    'logout?scope=global',
  ]);
  expect((await supabase.auth.getSession()).data.session).toBeNull();
});

test('a network without answers holds nobody back, and a late one leaves the next person alone', async () => {
  await signInAsNewPerson(backend.current);
  const answer = holdAnswers(/leave_user_presence|logout/, 2);
  await signOut();
  const { id } = await signInAsNewPerson(backend.current);
  answer();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect((await supabase.auth.getSession()).data.session?.user.id).toBe(id);
}, 20_000);

test.each([/leave_user_presence/, /logout/])(
  'whoever has logged in in another tab before the answer of %s stays',
  async (address) => {
    await signInAsNewPerson(backend.current);
    restoreNetwork();
    const answer = holdAnswers(address);
    const leaving = signOut();
    await waitFor(() => expect(countSent(address)).toBe(1));
    await signOutLocally();
    const { id } = await signInAsNewPerson(backend.current);
    answer();
    await leaving;
    expect((await supabase.auth.getUser()).data.user?.id).toBe(id);
  },
);
