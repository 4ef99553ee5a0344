import { withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import { supabase } from '@/data/backend';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { createAccount, signIn, signInAsNewPerson } from '@/data/testing/people';

import { answerOf } from './answer-of';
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

test('a write whose answer is lost is not sent again as whoever has come since', async () => {
  const WRITE = /rpc\/replace_profile_interests/;
  let lose = () => {};
  disturb(WRITE, { answerAfter: new Promise<void>((_, reject) => (lose = reject)) });
  await signInAsNewPerson(backend.current);
  const replace = () => supabase.rpc('replace_profile_interests', { p_topic_ids: [] });
  const write = answerOf(replace).catch(() => 'failed');
  await waitFor(() => expect(countSent(WRITE)).toBe(1));
  await signInAsNewPerson(backend.current);
  lose();
  expect([await write, countSent(WRITE)]).toEqual(['failed', 1]);
});

test.each(['first', 'last'])('of two log-ins the later counts, answered %s', async (place) => {
  await supabase.auth.signOut();
  const [ana, ben] = [await createAccount(backend.current), await createAccount(backend.current)];
  const answers: { release: () => void; logIn: Promise<unknown> }[] = [];
  for (const { email } of [ana, ben]) {
    const release = holdAnswers(LOG_IN);
    const logIn = signIn(backend.current, email).catch(String);
    answers.push({ release, logIn });
    await waitFor(() => expect(countSent(LOG_IN)).toBe(answers.length));
  }
  if (place === 'first') answers.reverse();
  for (const { release, logIn } of answers) {
    release();
    await logIn;
  }
  expect((await readStoredSession(supabase.auth))?.user.id).toBe(ben.id);
});
