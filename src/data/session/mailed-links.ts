import { isAuthError } from '@supabase/supabase-js';

import { authRedirectUrl, supabase } from '@/data/backend';

const MARKED_PURPOSES = ['signup', 'email-change'] as const;

export type LinkPurpose = (typeof MARKED_PURPOSES)[number] | 'recovery';

/** The service's answer doesn't say what a link was for, so the address that it leads back to does. */
const redirectFor = (purpose: LinkPurpose) =>
  purpose === 'recovery' ? authRedirectUrl() : `${authRedirectUrl()}?link=${purpose}`;

/**
 * Makes a request that mails a link. The client replaces the secret that a link needs with every such
 * request, and drops it when the request fails; the link already mailed gets its secret back then.
 */
export async function requestLink<Answer extends { error: unknown }>(
  purpose: LinkPurpose,
  request: (redirectTo: string) => Promise<Answer>,
): Promise<Answer> {
  const storage = supabase.auth['storage'];
  const key = `${supabase.auth['storageKey']}-code-verifier`;
  const former = await storage.getItem(key);
  const answer = await request(redirectFor(purpose));
  if (answer.error && former) await storage.setItem(key, former);
  return answer;
}

/** What a link was for that has let its person down; nothing when there is nothing to tell. */
export function purposeOfDeadLink(address: string, failure: unknown): LinkPurpose | undefined {
  const mark = /[?&]link=([\w-]+)/.exec(address)?.[1];
  const purpose = MARKED_PURPOSES.find((each) => each === mark) ?? 'recovery';
  const wasRefused = failure instanceof Error && failure.message === 'otp_expired';
  // A new address is confirmed by opening its links; their code is of no use.
  const hasExchangeFailed = isAuthError(failure) && purpose !== 'email-change';
  return wasRefused || hasExchangeFailed ? purpose : undefined;
}
