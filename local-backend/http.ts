import { createHmac, timingSafeEqual } from 'node:crypto';

import type { PGlite, Transaction } from '@electric-sql/pglite';

export type { Transaction };

const ROLES = ['anon', 'authenticated', 'service_role'] as const;

export type Role = (typeof ROLES)[number];

export type Claims = {
  role: Role;
  sub?: string;
  session_id?: string;
  exp?: number;
  [name: string]: unknown;
};

export type Backend = {
  db: PGlite;
  /** Where this backend answers, without a slash at the end. */
  url: string;
  jwtSecret: string;
  /** The old kind of API keys: tokens of a role. */
  anonKey: string;
  serviceRoleKey: string;
  /** The data folder; absent when everything lives in memory. */
  folder?: string;
  /** One transaction with the rights of these claims; null runs as the database's owner. */
  transaction<T>(claims: Claims | null, run: (tx: Transaction) => Promise<T>): Promise<T>;
  /** Runs when the backend ends, the newest first and before the database closes. */
  onClose(run: () => void | Promise<void>): void;
};

export type Handler = (request: Request, backend: Backend) => Promise<Response>;

// Every machine has the same keys, so that a build made for local use finds any local backend.
export const LOCAL_JWT_SECRET =
  process.env.BRIVOLA_JWT_SECRET ?? 'brivola-local-development-secret-for-tokens';

const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');

const signature = (text: string, secret: string) =>
  createHmac('sha256', secret).update(text).digest();

export function signToken(claims: Claims, secret: string): string {
  const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`;
  return `${text}.${signature(text, secret).toString('base64url')}`;
}

/** The claims of a token, or why it doesn't count. */
export function readToken(
  token: string,
  secret: string,
): Claims | 'invalid' | 'expired' | 'foreign role' {
  const [header, payload, given, ...rest] = token.split('.');
  if (!header || !payload || !given || rest.length > 0) return 'invalid';
  const expected = signature(`${header}.${payload}`, secret);
  const actual = Buffer.from(given, 'base64url');
  if (actual.length !== expected.length || !timingSafeEqual(actual, expected)) return 'invalid';
  const claims = JSON.parse(Buffer.from(payload, 'base64url').toString()) as Claims;
  if (!ROLES.includes(claims.role)) return 'foreign role';
  if (claims.exp !== undefined && claims.exp <= Date.now() / 1000) return 'expired';
  return claims;
}

export const roleToken = (role: Role) =>
  signToken({ role, iss: 'local', iat: 1767225600, exp: 4102444800 }, LOCAL_JWT_SECRET);

export const PUBLISHABLE_KEY = 'sb_publishable_local';
export const SECRET_KEY = `sb_secret_${signature('secret key', LOCAL_JWT_SECRET).toString('hex')}`;

const KEY_TOKENS = {
  [PUBLISHABLE_KEY]: roleToken('anon'),
  [SECRET_KEY]: roleToken('service_role'),
};

/**
 * Whom a caller acts as: the given token, else the API key. Keys of the new kind are no tokens, so
 * like the hosted gateway this takes them only as the API key.
 */
export const callerToken = (key: string, token = key) =>
  token === key ? (lookUp(KEY_TOKENS, key) ?? key) : token;

export function bearerToken({ headers }: Request): string {
  const token = headers.get('authorization')?.match(/^Bearer\s+(\S+)$/i)?.[1];
  return callerToken(headers.get('apikey') ?? '', token);
}

export function hasServiceKey(request: Request, backend: Backend): boolean {
  const claims = readToken(bearerToken(request), backend.jwtSecret);
  return typeof claims === 'object' && claims.role === 'service_role';
}

/** What a table holds under a word from a request; "constructor" finds nothing. */
export const lookUp = <Value>(table: Record<string, Value>, word: string): Value | undefined =>
  Object.hasOwn(table, word) ? table[word] : undefined;

export function json(body: unknown, status = 200, headers?: Record<string, string>): Response {
  return new Response(JSON.stringify(body), {
    status,
    headers: { 'content-type': 'application/json; charset=utf-8', ...headers },
  });
}

/** For what a hosted project can do and this backend cannot: never a silent wrong answer. */
export function notSupported(name: string): Response {
  const message = `The local backend does not support ${name}`;
  return json({ code: 'not_supported', message, msg: message, error: message }, 501);
}
