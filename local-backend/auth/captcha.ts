/*
 * Issues short-lived captcha tokens over HTTP and checks them when an auth request brings one
 * back. The served script posts to the token route, which notes a random token and its expiry in a
 * map in this process's memory; checkCaptcha looks the token up there and removes it. Issuing and
 * checking must therefore happen in one process, and a restart forgets tokens still open.
 */
import { randomUUID } from 'node:crypto';

import type { Backend } from '../http';
import { hasServiceKey, json, notSupported } from '../http';
import { AuthError } from './errors';
import { captchaScript } from './captcha-script';

/**
 * The widget script fetches a new token after 290 seconds, ten before this life of 300 runs out.
 */
const TOKEN_LIFE_MS = 5 * 60_000;
const openTokens = new Map<string, number>();

/** The stand-in for the captcha service: a script with the real widget's interface, and its tokens. */
export async function handleCaptcha(request: Request): Promise<Response> {
  const { pathname } = new URL(request.url);
  const headers = { 'access-control-allow-origin': '*' };
  if (pathname === '/captcha/api.js') {
    return new Response(captchaScript, {
      headers: { ...headers, 'content-type': 'text/javascript; charset=utf-8' },
    });
  }
  if (pathname === '/captcha/token' && request.method === 'POST') {
    const now = Date.now();
    for (const [token, expiresAt] of openTokens) if (expiresAt < now) openTokens.delete(token);
    const token = randomUUID();
    openTokens.set(token, now + TOKEN_LIFE_MS);
    return json({ token }, 200, headers);
  }
  return notSupported(pathname);
}

/** Takes the request's captcha token; it serves once. The service key needs none. */
export function checkCaptcha(request: Request, backend: Backend, body: Record<string, unknown>) {
  if (hasServiceKey(request, backend)) return;
  const security = body.gotrue_meta_security as { captcha_token?: unknown } | undefined;
  const token = security?.captcha_token;
  const refuse = (reason: string) =>
    new AuthError(400, 'captcha_failed', `captcha protection: request disallowed (${reason})`);
  if (typeof token !== 'string' || !token) throw refuse('no captcha_token found in request');
  const expiresAt = openTokens.get(token);
  // Removed before the expiry check, so a refused late token is used up as well.
  openTokens.delete(token);
  if (!expiresAt) throw refuse('invalid-input-response');
  if (expiresAt < Date.now()) throw refuse('timeout-or-duplicate');
}
