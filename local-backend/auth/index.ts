/*
 * Takes the requests under /auth/v1/ and passes each to its handler by method and path. The body
 * is parsed first, so handlers receive one call object with the request, URL, backend and a plain
 * record. A handler refuses by throwing AuthError, which becomes a response here; other errors go
 * on to the caller.
 */
import type { Backend } from '../http';
import { notSupported } from '../http';
import { readUser, signOut, updateUser } from './account';
import { ageMessages, createUserAsAdmin, deleteUser } from './admin';
import { AuthError } from './errors';
import { authorize, finishProviderFlow, issueIdentityToken, showProviderPage } from './providers';
import type { AuthRequest } from './request';
import { requestCode, requestRecovery, resendConfirmation, signUp } from './sign-up';
import { grantToken } from './token';
import { openLink, verifyCode } from './verify';

/**
 * Keys are the method, a space and the path after /auth/v1/, matched exactly.
 */
const routes: Record<string, (call: AuthRequest) => Promise<Response>> = {
  'POST signup': signUp,
  'POST otp': requestCode,
  'POST resend': resendConfirmation,
  'POST recover': requestRecovery,
  'POST verify': verifyCode,
  'GET verify': openLink,
  'POST token': grantToken,
  'GET user': readUser,
  'PUT user': updateUser,
  'POST logout': signOut,
  'GET authorize': authorize,
  'GET stand-in/apple': showProviderPage,
  'POST stand-in/google': issueIdentityToken,
  'POST callback': finishProviderFlow,
  'POST stand-in/age': ageMessages,
  'POST admin/users': createUserAsAdmin,
};

export async function handleAuth(request: Request, backend: Backend): Promise<Response> {
  const url = new URL(request.url);
  const path = url.pathname.replace('/auth/v1/', '');
  try {
    // Parsed inside the try, so a malformed body is also answered as an AuthError.
    const call = { request, url, backend, body: await readBody(request) };
    // This path carries an id, which the exact keys of the table can't match.
    const userId = path.match(/^admin\/users\/([0-9a-f-]{36})$/)?.[1];
    if (userId && request.method === 'DELETE') return await deleteUser(call, userId);
    const route = routes[`${request.method} ${path}`];
    // Without this await, a handler's rejection would slip past the catch below.
    return route ? await route(call) : notSupported(`${request.method} /auth/v1/${path}`);
  } catch (error) {
    if (error instanceof AuthError) return error.toResponse();
    throw error;
  }
}

async function readBody(request: Request): Promise<Record<string, unknown>> {
  if (request.method === 'GET') return {};
  const text = await request.text();
  if (!text) return {};
  if (request.headers.get('content-type')?.startsWith('application/x-www-form-urlencoded')) {
    return Object.fromEntries(new URLSearchParams(text));
  }
  try {
    const body: unknown = JSON.parse(text);
    // Null, numbers and strings are valid JSON but fall through to the refusal.
    if (body && typeof body === 'object') return body as Record<string, unknown>;
  } catch {
    // Reported below, like any other body that is no object.
  }
  throw new AuthError(400, 'bad_json', 'Could not parse request body as JSON');
}
