import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { waitFor } from '@testing-library/react-native';

import { supabase } from '@/data/backend';
import { readStoredSession } from '@/data/backend/keep-members';
import { createAccount, PASSWORD, signInAsNewPerson } from '@/data/testing/people';

import { prove } from './prove';

const backend = withLocalBackend();

test('a proof changes nobody’s session, whoever it belongs to, and leaves none behind', async () => {
  const { id, email } = await createAccount(backend.current);
  await signInAsNewPerson(backend.current);
  const before = await readStoredSession(supabase.auth);

  async function provePassword() {
    const solved = await fetch(`${backend.current.url}/captcha/token`, { method: 'POST' });
    const { token: captchaToken } = await solved.json();
    return prove((auth) =>
      auth.signInWithPassword({ email, password: PASSWORD, options: { captchaToken } }),
    );
  }
  const proofs = await Promise.all([provePassword(), provePassword()]);
  expect(proofs.map(({ data }) => data.user?.id)).toEqual([id, id]);
  expect(await readStoredSession(supabase.auth)).toEqual(before);
  await waitFor(async () =>
    expect(await sql('select from auth.sessions where user_id = $1', id)).toEqual([]),
  );
});
