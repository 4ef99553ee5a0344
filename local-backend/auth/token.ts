import { createHash } from 'node:crypto';

import { json, notSupported } from '../http';
import { checkCaptcha } from './captcha';
import { hashToken } from './codes';
import { AuthError, invalidRequest } from './errors';
import { isPassword } from './passwords';
import { readIdentityToken, signInWithProvider } from './providers';
import type { AuthRequest } from './request';
import { refreshSession, startSession } from './sessions';
import { findUser, readContact } from './users';

const EXCHANGE_LIFE_SECONDS = 300;

type Flow = { user_id: string; method: string; code_challenge: string; is_expired: boolean };

export async function grantToken(call: AuthRequest): Promise<Response> {
  const type = call.url.searchParams.get('grant_type');
  switch (type) {
    case 'password':
      return signInWithPassword(call);
    case 'refresh_token':
      return json(await refreshSession(call.backend, String(call.body.refresh_token)));
    case 'pkce':
      return exchangeCode(call);
    case 'id_token':
      return signInWithIdentityToken(call);
    default:
      return notSupported(`grant type ${type}`);
  }
}

async function signInWithPassword({ request, backend, body }: AuthRequest): Promise<Response> {
  checkCaptcha(request, backend, body);
  const contact = readContact(body);
  const user = await backend.db.transaction((tx) => findUser(tx, contact));
  const isRight = await isPassword(String(body.password), user?.encrypted_password ?? null);
  if (!user || !isRight) {
    throw new AuthError(400, 'invalid_credentials', 'Invalid login credentials');
  }
  if ('email' in contact && !user.email_confirmed_at) {
    throw new AuthError(400, 'email_not_confirmed', 'Email not confirmed');
  }
  if ('phone' in contact && !user.phone_confirmed_at) {
    throw new AuthError(400, 'phone_not_confirmed', 'Phone not confirmed');
  }
  return json(await backend.db.transaction((tx) => startSession(tx, backend, user.id, 'password')));
}

async function exchangeCode({ backend, body }: AuthRequest): Promise<Response> {
  if (typeof body.auth_code !== 'string' || typeof body.code_verifier !== 'string') {
    throw invalidRequest('invalid request: both auth code and code verifier should be non-empty');
  }
  const codeHash = hashToken(body.auth_code);
  const challenge = createHash('sha256').update(body.code_verifier).digest('base64url');
  const session = await backend.db.transaction(async (tx) => {
    const { rows } = await tx.query<Flow>(
      `delete from auth.exchange_codes where code_hash = $1
       returning user_id, method, code_challenge,
         created_at < now() - make_interval(secs => $2) as is_expired`,
      [codeHash, EXCHANGE_LIFE_SECONDS],
    );
    const flow = rows[0];
    if (!flow) {
      throw new AuthError(
        404,
        'flow_state_not_found',
        'invalid flow state, no valid flow state found',
      );
    }
    if (flow.is_expired) {
      throw new AuthError(422, 'flow_state_expired', 'invalid flow state, flow state has expired');
    }
    if (flow.code_challenge !== challenge) {
      throw new AuthError(
        400,
        'bad_code_verifier',
        'code challenge does not match previously saved code verifier',
      );
    }
    return startSession(tx, backend, flow.user_id, flow.method);
  });
  return json(session);
}

async function signInWithIdentityToken({ backend, body }: AuthRequest): Promise<Response> {
  if (body.provider !== 'google') return notSupported(`tokens of ${String(body.provider)}`);
  const identity = readIdentityToken(backend, String(body.id_token));
  const session = await backend.db.transaction(async (tx) => {
    const userId = await signInWithProvider(tx, 'google', identity);
    return startSession(tx, backend, userId, 'oauth');
  });
  return json(session);
}
