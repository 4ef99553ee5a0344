import { withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import { supabase } from '@/data/backend';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { createAccount, signIn, signInAsNewPerson } from '@/data/testing/people';

import { readStoredSession } from './keep-members';
import { hasSenderLeft } from './late-answers';

const backend = withLocalBackend();

const CHANGE = /auth\/v1\/user$/;
const LOG_IN = /grant_type=password/;

const storedToken = async () => (await readStoredSession(supabase.auth))?.access_token;

beforeEach(restoreNetwork);

test.each(['late', 'lost'])(
  'a change whose answer is %s neither goes on nor brings its sender back',
  async (fate) => {
    const { email } = await signInAsNewPerson(backend.current);
    let end = () => {};
    const answerAfter = new Promise<void>((resolve, reject) => {
      end = fate === 'late' ? resolve : reject;
    });
    disturb(CHANGE, { answerAfter });
    const change = supabase.auth.updateUser({ data: { theme: 'dark' } });
    await waitFor(() => expect(countSent(CHANGE)).toBe(1));
    // The same person, but with another session: the former one has ended.
    await supabase.auth.signOut();
    await signIn(backend.current, email);
    const token = await storedToken();
    end();
    const { error } = await change;
    expect([hasSenderLeft(error!), await storedToken()]).toEqual([true, token]);
  },
);

test('a log-in that is answered after the next person’s doesn’t take that over', async () => {
  await supabase.auth.signOut();
  const ana = await createAccount(backend.current);
  const answer = holdAnswers(LOG_IN);
  const logIn = signIn(backend.current, ana.email);
  await waitFor(() => expect(countSent(LOG_IN)).toBe(1));
  const ben = await signInAsNewPerson(backend.current);
  answer();
  await expect(logIn).rejects.toThrow('Network');
  expect((await readStoredSession(supabase.auth))?.user.id).toBe(ben.id);
});
