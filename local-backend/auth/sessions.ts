import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';

import type { Backend, Transaction } from '../http';
import { bearerToken, readToken, signToken } from '../http';
import { hashToken } from './codes';
import { authConfig } from './config';
import { AuthError } from './errors';
import type { User } from './users';
import { describeUser, getUser } from './users';

type Session = { id: string; user_id: string; method: string; turn: number; created_at: Date };

const turnSignature = (backend: Backend, text: string) =>
  createHmac('sha256', backend.jwtSecret).update(`refresh ${text}`).digest('base64url');

function refreshToken(backend: Backend, session: Session): string {
  const text = `${session.id}.${session.turn}`;
  return `${text}.${turnSignature(backend, text)}`;
}

function readRefreshToken(backend: Backend, token: string): { id: string; turn: number } | null {
  const [id = '', turn = '', given = ''] = token.split('.');
  const expected = Buffer.from(turnSignature(backend, `${id}.${turn}`));
  const actual = Buffer.from(given);
  if (actual.length !== expected.length || !timingSafeEqual(actual, expected)) return null;
  return { id, turn: Number(turn) };
}

async function describeSession(tx: Transaction, backend: Backend, session: Session, user: User) {
  const now = Math.floor(Date.now() / 1000);
  const expiresAt = now + authConfig.sessionSeconds;
  const described = await describeUser(tx, user);
  const accessToken = signToken(
    {
      iss: `${backend.url}/auth/v1`,
      aud: 'authenticated',
      role: 'authenticated',
      sub: user.id,
      email: described.email,
      phone: described.phone,
      app_metadata: described.app_metadata,
      user_metadata: described.user_metadata,
      session_id: session.id,
      aal: 'aal1',
      amr: [{ method: session.method, timestamp: Math.floor(+session.created_at / 1000) }],
      is_anonymous: false,
      iat: now,
      exp: expiresAt,
    },
    backend.jwtSecret,
  );
  return {
    access_token: accessToken,
    token_type: 'bearer',
    expires_in: authConfig.sessionSeconds,
    expires_at: expiresAt,
    refresh_token: refreshToken(backend, session),
    user: described,
  };
}

export async function startSession(
  tx: Transaction,
  backend: Backend,
  userId: string,
  method: string,
) {
  const { rows: users } = await tx.query<User>(
    'update auth.users set last_sign_in_at = now() where id = $1 returning *',
    [userId],
  );
  const { rows: sessions } = await tx.query<Session>(
    'insert into auth.sessions (user_id, method) values ($1, $2) returning *',
    [userId, method],
  );
  return describeSession(tx, backend, sessions[0]!, users[0]!);
}

const refusedRefresh = (code: string, message: string) =>
  new AuthError(400, code, `Invalid Refresh Token: ${message}`);

/**
 * Each token serves once. The one before the newest still gets the newest, since its answer may
 * have been lost, and so does any older one within the reuse interval from its own first use. After
 * that all of the session's tokens end, while its access token works on.
 */
export async function refreshSession(backend: Backend, token: string) {
  const given = readRefreshToken(backend, token);
  if (!given) throw refusedRefresh('refresh_token_not_found', 'Refresh Token Not Found');

  const answer = await backend.db.transaction(async (tx) => {
    const { rows } = await tx.query<Session & { is_revoked: boolean; is_fresh: boolean }>(
      `select *, turns_used_at[$2] > now() - make_interval(secs => $3) as is_fresh
       from auth.sessions where id = $1 for update`,
      [given.id, given.turn, authConfig.reuseSeconds],
    );
    const session = rows[0];
    const user = session && (await getUser(tx, session.user_id));
    if (!session || !user) return 'missing';
    if (session.is_revoked) return 'used';

    if (given.turn === session.turn) {
      await tx.query(
        `update auth.sessions set turn = turn + 1, turns_used_at[turn] = now() where id = $1`,
        [session.id],
      );
      session.turn += 1;
    } else if (given.turn !== session.turn - 1 && !session.is_fresh) {
      await tx.query('update auth.sessions set is_revoked = true where id = $1', [session.id]);
      return 'used';
    }
    return describeSession(tx, backend, session, user);
  });
  if (answer === 'missing') {
    throw refusedRefresh('refresh_token_not_found', 'Refresh Token Not Found');
  }
  if (answer === 'used') throw refusedRefresh('refresh_token_already_used', 'Already Used');
  return answer;
}

/** The signed-in caller of a request, whose session must still exist. */
export async function readCaller(
  request: Request,
  backend: Backend,
  tx: Transaction,
): Promise<{ user: User; sessionId: string }> {
  const token = bearerToken(request);
  if (!token) {
    throw new AuthError(401, 'no_authorization', 'This endpoint requires a valid Bearer token');
  }
  const claims = readToken(token, backend.jwtSecret);
  if (typeof claims === 'string') {
    const reason = claims === 'expired' ? 'token is expired' : 'signature is invalid';
    throw new AuthError(
      403,
      'bad_jwt',
      `invalid JWT: unable to parse or verify signature, ${reason}`,
    );
  }
  if (!claims.sub || !claims.session_id) {
    throw new AuthError(403, 'bad_jwt', 'invalid claim: missing sub claim');
  }
  const user = await getUser(tx, claims.sub);
  if (!user) {
    throw new AuthError(403, 'user_not_found', 'User from sub claim in JWT does not exist');
  }
  const { rows } = await tx.query('select 1 from auth.sessions where id = $1', [claims.session_id]);
  if (rows.length === 0) {
    throw new AuthError(
      403,
      'session_not_found',
      'Session from session_id claim in JWT does not exist',
    );
  }
  return { user, sessionId: claims.session_id };
}

export async function endOtherSessions(tx: Transaction, userId: string, sessionId: string) {
  await tx.query('delete from auth.sessions where user_id = $1 and id <> $2', [userId, sessionId]);
}

/**
 * A code that only the holder of the matching verifier can turn into a session. Its life counts from
 * the request for the mail, not from the opening of the link.
 */
export async function createExchangeCode(
  tx: Transaction,
  userId: string,
  method: string,
  codeChallenge: string,
  requestedAt = new Date(),
): Promise<string> {
  const code = randomBytes(24).toString('base64url');
  await tx.query(
    `insert into auth.exchange_codes (code_hash, user_id, method, code_challenge, created_at)
     values ($1, $2, $3, $4, $5)`,
    [hashToken(code), userId, method, codeChallenge, requestedAt],
  );
  return code;
}
