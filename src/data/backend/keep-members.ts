import {
  AuthApiError,
  AuthRetryableFetchError,
  isAuthRefreshDiscardedError,
  type Session,
  type SupabaseClient,
} from '@supabase/supabase-js';

import { renewalTimeOf, sessionIdOf } from '@/data/session/recovery';

type Auth = SupabaseClient['auth'];

const TOO_MANY_REQUESTS = 429;
// Long enough for the requests of one screen, and over before the cache tries them again.
const REST_MS = 500;
const REST_WHEN_TOO_MANY_MS = 10_000;
const CLOCK_TOLERANCE_SECONDS = 60;

/** Whether a token would live longer than any does: this device's clock was put back since it came. */
const isFromTheFuture = ({ expires_at = 0, expires_in }: Session) =>
  expires_at - Date.now() / 1000 > expires_in + CLOCK_TOLERANCE_SECONDS;

/**
 * Who is signed in on this device, though the token may have run out. What is no session counts as none,
 * as it does for the client: log-ins ask this too.
 */
export async function readStoredSession(auth: Auth): Promise<Session | null> {
  const stored = await auth['storage'].getItem(auth['storageKey']);
  try {
    const session: Session | null = JSON.parse(stored ?? 'null');
    return session?.user?.id ? session : null;
  } catch {
    return null;
  }
}

/**
 * Renews a session with a single request. Only the service's 400 is about the session: whatever else
 * comes back, also from a proxy or a paused project, counts like a lost network.
 */
async function renew(auth: Auth, refreshToken: string) {
  const nobody = { session: null, user: null };
  let status = 0;
  try {
    const response = await auth['fetch'](`${auth['url']}/token?grant_type=refresh_token`, {
      method: 'POST',
      headers: { ...auth['headers'], 'Content-Type': 'application/json' },
      body: JSON.stringify({ refresh_token: refreshToken }),
    });
    status = response.status;
    const answer = await response.json();
    if (status === 400) {
      return { data: nobody, error: new AuthApiError(answer.msg, status, answer.error_code) };
    }
    if (!answer.access_token) throw new TypeError(`The renewal was answered with ${status}`);
    return { data: { session: answer, user: answer.user }, error: null };
  } catch (error) {
    return { data: nobody, error: new AuthRetryableFetchError(String(error), status) };
  }
}

/**
 * Keeps people signed in while their session can't be renewed. The client would sign them out for
 * many a failure, and send their requests as a guest's, so that drafts and chats seem gone.
 */
export function keepMembers(auth: Auth) {
  auth['_refreshAccessToken'] = (refreshToken: string) => renew(auth, refreshToken);

  const callRefreshToken = auth['_callRefreshToken'].bind(auth);
  auth['_callRefreshToken'] = async (refreshToken: string) => {
    const answer = await callRefreshToken(refreshToken);
    // The client would repeat a failure for a minute, also to somebody who tries again.
    const failure = auth['lastRefreshFailure'];
    if (failure) {
      const isTooMany = failure.result.error?.status === TOO_MANY_REQUESTS;
      const restMs = isTooMany ? REST_WHEN_TOO_MANY_MS : REST_MS;
      failure.expiresAt = Math.min(failure.expiresAt, Date.now() + restMs);
    }
    if (!isAuthRefreshDiscardedError(answer.error)) return answer;
    // Another tab was faster: its session is stored by now.
    const stored = await readStoredSession(auth);
    return stored ? { data: stored, error: null } : answer;
  };

  const saveSession = auth['_saveSession'].bind(auth);
  auth['_saveSession'] = async (session: Session) => {
    // With the answer to a change the client stores the tokens from before it. Once they have been renewed
    // twice meanwhile, the service would take the old ones for stolen, and end the session.
    const stored = await readStoredSession(auth);
    const isOutdated =
      sessionIdOf(stored) === sessionIdOf(session) &&
      renewalTimeOf(stored) > renewalTimeOf(session);
    await saveSession(isOutdated ? { ...stored!, user: session.user } : session);
  };

  const getSession = auth.getSession.bind(auth);
  auth.getSession = async () => {
    let answer = await getSession();
    if (answer.data.session && isFromTheFuture(answer.data.session)) {
      await auth.refreshSession();
      answer = await getSession();
    }
    if (answer.error && (await readStoredSession(auth))) {
      // Without a code, like every failure of the network.
      throw new TypeError('Network request failed: the session could not be renewed');
    }
    return answer;
  };
}
