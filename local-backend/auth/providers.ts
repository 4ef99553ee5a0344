import { createHash } from 'node:crypto';

import type { Backend, Transaction } from '../http';
import { json, notSupported, readToken, signToken } from '../http';
import { escapeHtml, page } from '../page';
import { AuthError, invalidRequest } from './errors';
import type { AuthRequest } from './request';
import { optionalText, redirect, redirectTarget } from './request';
import { createExchangeCode } from './sessions';
import { confirmEmail, createUser, findUser, getUser, readContact, saveIdentity } from './users';

type Identity = { sub: string; email: string; name: string | null };

// Signed with keys of their own, so that neither counts as a token of the backend.
const identitySecret = (backend: Backend) => `${backend.jwtSecret} identity`;
const flowSecret = (backend: Backend) => `${backend.jwtSecret} provider flow`;

const inMinutes = (minutes: number) => Math.floor(Date.now() / 1000) + minutes * 60;

/** The same address is always the same account at the stand-in provider. */
function describeIdentity(fields: { email?: unknown; name?: unknown }): Identity {
  const contact = readContact({ email: fields.email });
  if (!('email' in contact)) throw invalidRequest('The identity needs an email');
  const sub = createHash('sha256').update(contact.email).digest('hex').slice(0, 21);
  return { sub, email: contact.email, name: optionalText(fields.name) };
}

/** POST {email, name}: the identity token that the phone's Google sign-in would hand to the app. */
export async function issueIdentityToken({ backend, body }: AuthRequest): Promise<Response> {
  const identity = describeIdentity(body);
  const claims = { ...identity, role: 'anon' as const, exp: inMinutes(60) };
  return json({ id_token: signToken(claims, identitySecret(backend)) });
}

export function readIdentityToken(backend: Backend, token: string): Identity {
  const claims = readToken(token, identitySecret(backend));
  if (typeof claims === 'string') throw new AuthError(400, 'bad_jwt', 'Bad ID token');
  return claims as unknown as Identity;
}

/** Finds or makes the account that belongs to a provider's identity. */
export async function signInWithProvider(
  tx: Transaction,
  provider: 'google' | 'apple',
  { sub, email, name }: Identity,
): Promise<string> {
  const data = { sub, email, email_verified: true, ...(name ? { full_name: name, name } : {}) };
  const { rows } = await tx.query<{ user_id: string }>(
    'select user_id from auth.identities where provider = $1 and provider_id = $2',
    [provider, sub],
  );
  const known = rows[0] ? await getUser(tx, rows[0].user_id) : await findUser(tx, { email });
  const user =
    known ??
    (await createUser(tx, { contact: { email }, metadata: data, isConfirmed: true, provider }));
  if (known && !known.email_confirmed_at) {
    // What came with the address before may be a stranger's.
    await tx.query('delete from auth.identities where user_id = $1', [user.id]);
    await tx.query(
      'update auth.users set encrypted_password = null, raw_app_meta_data = $2 where id = $1',
      [user.id, { provider, providers: [provider] }],
    );
    await confirmEmail(tx, { ...known, raw_user_meta_data: data });
  } else if (known) {
    await tx.query(
      `update auth.users
       set raw_user_meta_data = coalesce(raw_user_meta_data, '{}') || $2::jsonb,
           raw_app_meta_data = jsonb_set(
             raw_app_meta_data, '{providers}',
             (select jsonb_agg(distinct name) from jsonb_array_elements(
                coalesce(raw_app_meta_data -> 'providers', '[]') || to_jsonb($3::text)) as name))
       where id = $1`,
      [user.id, data, provider],
    );
  }
  await saveIdentity(tx, user.id, provider, sub, data);
  return user.id;
}

/** Starts the browser sign-in: on to the provider's page, which here is our own. */
export async function authorize(call: AuthRequest): Promise<Response> {
  const { url, backend } = call;
  const provider = url.searchParams.get('provider');
  const codeChallenge = url.searchParams.get('code_challenge');
  if (provider !== 'apple') return notSupported(`browser sign-in with ${provider}`);
  if (!codeChallenge) return notSupported('browser sign-in without PKCE');
  const state = signToken(
    {
      role: 'anon',
      exp: inMinutes(10),
      redirect_to: redirectTarget(call, url.searchParams.get('redirect_to')).href,
      code_challenge: codeChallenge,
    },
    flowSecret(backend),
  );
  return redirect(new URL('/auth/v1/stand-in/apple', url), { state });
}

export async function showProviderPage({ url }: AuthRequest): Promise<Response> {
  const state = escapeHtml(url.searchParams.get('state') ?? '');
  return page(
    'Apple (local)',
    `<h1>Apple, en tu computadora</h1>
<p class="quiet">Esta página hace las veces de Apple. Escribe el correo de la cuenta que quieras usar.</p>
<form method="post" action="/auth/v1/callback">
  <input type="hidden" name="state" value="${state}">
  <label>Correo <input name="email" type="email" value="ana@icloud.com" required></label>
  <label>Nombre <input name="name" value="Ana Torres"></label>
  <button class="main">Continuar</button>
  <button name="cancelled" value="yes" formnovalidate>Cancelar</button>
</form>`,
  );
}

/** The provider's answer: back to the app with a code to exchange. */
export async function finishProviderFlow({ backend, body }: AuthRequest): Promise<Response> {
  const flow = readToken(String(body.state), flowSecret(backend));
  if (typeof flow === 'string') {
    throw new AuthError(400, 'bad_oauth_state', 'OAuth state is invalid or has expired');
  }
  const target = new URL(String(flow.redirect_to));
  if (body.cancelled) {
    return redirect(target, { error: 'user_cancelled_authorize' });
  }
  const identity = describeIdentity(body);
  const code = await backend.db.transaction(async (tx) => {
    const userId = await signInWithProvider(tx, 'apple', identity);
    return createExchangeCode(tx, userId, 'oauth', String(flow.code_challenge));
  });
  return redirect(target, { code });
}
