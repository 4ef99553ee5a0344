import { isAuthRetryableFetchError } from '@supabase/supabase-js';

import { supabase } from '@/data/backend';
import { settings } from '@/settings';

import { linkSecret } from './mailed-links';

type CallbackLink =
  { status: 'ignored' } | { status: 'error'; code: string } | { status: 'code'; code: string };

const APP_SCHEMES = ['brivola', 'exp+brivola'];
const LOCAL_HOSTS = ['localhost', '127.0.0.1'];
const PLAIN_CODE = /^[\w.:-]{1,64}$/;

function hostOf(authority: string): string {
  const host = authority.slice(authority.lastIndexOf('@') + 1).toLowerCase();
  return /^\[(.*?)\]/.exec(host)?.[1] ?? host.split(':')[0] ?? '';
}

const webHost = hostOf(settings.webOrigin.replace(/^[a-z]+:\/\//i, '').split('/')[0] ?? '');

function isTrusted(address: string): boolean {
  const parts = /^([a-z][a-z0-9+.-]*):\/\/([^/?#]*)([^?#]*)/i.exec(address);
  if (!parts) return false;
  const [, scheme = '', authority = '', path = ''] = parts;
  if (APP_SCHEMES.includes(scheme.toLowerCase())) {
    return authority === '' && (path === '' || path === '/');
  }
  const host = hostOf(authority);
  if (LOCAL_HOSTS.includes(host)) return /^https?$/i.test(scheme);
  return host === webHost && /^https$/i.test(scheme);
}

/** What an incoming link means for signing in. */
export function parseAuthCallbackUrl(address: string): CallbackLink {
  const [start = '', fragment = ''] = address.split('#');
  const question = start.indexOf('?');
  const params = new Map([
    ...new URLSearchParams(question < 0 ? '' : start.slice(question + 1)),
    ...new URLSearchParams(fragment),
  ]);
  const error = params.has('error_code') ? params.get('error_code') : params.get('error');
  const code = params.get('code');
  const hasTokens = ['token_hash', 'access_token', 'refresh_token'].some((name) =>
    params.get(name),
  );

  if (!error && !code && !hasTokens) return { status: 'ignored' };
  if (!isTrusted(address)) return { status: 'error', code: 'auth_callback_untrusted_origin' };
  if (error) {
    return { status: 'error', code: PLAIN_CODE.test(error) ? error : 'oauth_callback_error' };
  }
  if (code) return { status: 'code', code };
  // Tokens from a link would sign the person in as whoever sent it.
  return { status: 'error', code: 'auth_callback_pkce_required' };
}

async function exchange(code: string): Promise<true> {
  const secret = await linkSecret.read();
  const { error } = await supabase.auth.exchangeCodeForSession(code);
  // The client drops it also when the network was lost, and the link could not be tried again.
  if (secret && isAuthRetryableFetchError(error)) await linkSecret.write(secret);
  if (error) throw error;
  return true;
}

let running: { code: string; exchange: Promise<true> } | null = null;

/**
 * Signs in with the code of a link. The browser's answer and the link that opens the app may
 * bring the same code at the same time: both get the outcome of one exchange.
 */
export async function createSessionFromUrl(address: string): Promise<true | null> {
  const link = parseAuthCallbackUrl(address);
  if (link.status === 'ignored') return null;
  if (link.status === 'error') throw new Error(link.code);
  if (running?.code === link.code) return running.exchange;

  const current = { code: link.code, exchange: exchange(link.code) };
  running = current;
  try {
    return await current.exchange;
  } finally {
    if (running === current) running = null;
  }
}
