import { isAuthError, isAuthRetryableFetchError } from '@supabase/supabase-js';

import { authRedirectUrl, supabase } from '@/data/backend';
import { createOrder } from '@/data/in-order';

const MARKED_PURPOSES = ['signup', 'email-change'] as const;

export type LinkPurpose = (typeof MARKED_PURPOSES)[number] | 'recovery';

/** The service's answer doesn't say what a link was for, so the address that it leads back to does. */
const redirectFor = (purpose: LinkPurpose) =>
  purpose === 'recovery' ? authRedirectUrl() : `${authRedirectUrl()}?link=${purpose}`;

/** The sign-in with Apple tells of its own failure, so its return has a mark of its own. */
export const appleRedirectUrl = () => `${authRedirectUrl()}?link=apple`;

const secretEntry = () => `${supabase.auth['storageKey']}-code-verifier`;

/** What only this device knows, and the newest link that it asked for needs. */
export const linkSecret = {
  read: async (): Promise<string | null> => supabase.auth['storage'].getItem(secretEntry()),
  write: async (secret: string) => supabase.auth['storage'].setItem(secretEntry(), secret),
};

// Two at once would each take the other's wrapper for the client's storage.
const inOrder = createOrder();

/**
 * Makes a request that mails a link. The client replaces the secret that a link needs with every such
 * request, and drops it when the request fails. The link already mailed gets its secret back then; so
 * does the one that may have been mailed all the same, when only the answer was lost.
 */
export const requestLink = <Answer extends { error: unknown }>(
  purpose: LinkPurpose,
  request: (redirectTo: string) => Promise<Answer>,
): Promise<Answer> =>
  inOrder(async () => {
    const client = supabase.auth;
    const storage = client['storage'];
    const former = await linkSecret.read();
    let latest: string | null = null;
    client['storage'] = {
      getItem: (name) => storage.getItem(name),
      removeItem: (name) => storage.removeItem(name),
      setItem(name, value) {
        if (name === secretEntry()) latest = value;
        return storage.setItem(name, value);
      },
    };
    const answer = await request(redirectFor(purpose)).finally(() => (client['storage'] = storage));
    const secret = former ?? (isAuthRetryableFetchError(answer.error) ? latest : null);
    if (answer.error && secret) await linkSecret.write(secret);
    return answer;
  });

/** What a link was for that has let its person down; nothing when there is nothing to tell. */
export function purposeOfDeadLink(
  address: string,
  failure: unknown,
  isSignedIn: boolean,
): LinkPurpose | undefined {
  const mark = /[?&]link=([\w-]+)/.exec(address)?.[1];
  if (mark === 'apple') return undefined;
  const purpose = MARKED_PURPOSES.find((each) => each === mark) ?? 'recovery';
  const wasRefused = failure instanceof Error && failure.message === 'otp_expired';
  // Whoever is signed in has typed the code of the same mail.
  if (wasRefused && purpose === 'signup' && isSignedIn) return undefined;
  // A new address is confirmed by opening its links; their code is of no use.
  const hasExchangeFailed = isAuthError(failure) && purpose !== 'email-change';
  return wasRefused || hasExchangeFailed ? purpose : undefined;
}
