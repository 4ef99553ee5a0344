import { bearerToken, json, notSupported, readToken, type Backend, type Claims } from '../http';
import type { Preferences, Result } from './call';
import { readCatalogue } from './catalogue';
import { ApiError, errorAnswer, NotSupported } from './errors';
import { callProcedure } from './procedures';
import { readRows } from './read';
import { writeRows } from './write';

/** The hosted project's data API, as far as the official client and this app use it. */
export async function handleRest(request: Request, backend: Backend): Promise<Response> {
  const caller = readCaller(request, backend);
  if (caller instanceof Response) return caller;
  try {
    const result = await answer(request, backend, caller);
    return resultAnswer(request, result);
  } catch (error) {
    if (error instanceof NotSupported) return notSupported(error.message);
    return errorAnswer(error, caller.role);
  }
}

function readCaller(request: Request, backend: Backend): Claims | Response {
  const token = bearerToken(request);
  if (!token) return json({ message: 'No API key found in request' }, 401);
  const claims = readToken(token, backend.jwtSecret);
  if (typeof claims === 'object') return claims;
  if (claims === 'foreign role') {
    return json({ code: '42501', details: null, hint: null, message: 'permission denied' }, 403);
  }
  const [code, message] =
    claims === 'expired'
      ? ['PGRST303', 'JWT expired']
      : ['PGRST301', 'No suitable key or wrong key type'];
  return json({ code, details: null, hint: null, message }, 401, {
    'www-authenticate': `Bearer error="invalid_token", error_description="${message}"`,
  });
}

async function answer(request: Request, backend: Backend, caller: Claims): Promise<Result> {
  const { pathname, searchParams } = new URL(request.url);
  const [, , , name = '', procedure, ...rest] = pathname.split('/');
  const isProcedure = name === 'rpc' && procedure !== undefined;
  if (name === '' || rest.length > 0 || (procedure !== undefined && !isProcedure)) {
    throw new ApiError(404, 'PGRST125', 'Invalid path specified in request URL');
  }
  const { method, headers } = request;
  if ((headers.get('accept-profile') ?? headers.get('content-profile') ?? 'public') !== 'public') {
    throw new ApiError(406, 'PGRST106', 'The schema must be one of the following: public');
  }
  const preferences = readPreferences(request);
  const input = method === 'POST' || method === 'PATCH' ? await readInput(request) : undefined;
  const catalogue = await readCatalogue(backend.db);
  return backend.transaction(caller, async (tx) => {
    const call = { tx, catalogue, method, search: searchParams, preferences, input };
    const result = isProcedure
      ? await callProcedure(call, procedure)
      : method === 'GET' || method === 'HEAD'
        ? await readRows(call, name)
        : await writeRows(call, name);
    // Thrown inside the transaction, so that a write which met the wrong number of rows is undone.
    if (wantsObject(request) && result.rows !== 1) {
      throw new ApiError(
        406,
        'PGRST116',
        'Cannot coerce the result to a single JSON object',
        `The result contains ${result.rows} rows`,
      );
    }
    return result;
  });
}

const KNOWN_PREFERENCES =
  /^(count=exact|return=(minimal|representation)|resolution=(merge|ignore)-duplicates)$/;

function readPreferences(request: Request): Preferences {
  const words = (request.headers.get('prefer') ?? '').split(',').map((word) => word.trim());
  const unknown = words.find((word) => word !== '' && !KNOWN_PREFERENCES.test(word));
  if (unknown) throw new NotSupported(`the preference "${unknown}"`);
  return {
    count: words.includes('count=exact'),
    returnsRows: words.includes('return=representation'),
    duplicates: (['merge', 'ignore'] as const).find((each) =>
      words.includes(`resolution=${each}-duplicates`),
    ),
  };
}

const MAX_JSON_DEPTH = 100;

/** Deeper values would overflow a stack, here or in the database. */
const isShallow = (value: unknown, depth = 0): boolean =>
  typeof value !== 'object' ||
  value === null ||
  (depth < MAX_JSON_DEPTH && Object.values(value).every((each) => isShallow(each, depth + 1)));

async function readInput(request: Request): Promise<unknown> {
  const text = await request.text();
  try {
    const input: unknown = text === '' ? {} : JSON.parse(text);
    if (isShallow(input)) return input;
  } catch {}
  throw new ApiError(400, 'PGRST102', 'Empty or invalid json');
}

const OBJECT_TYPE = 'application/vnd.pgrst.object+json';

function wantsObject(request: Request): boolean {
  const type = request.headers.get('accept') ?? '*/*';
  if (type === OBJECT_TYPE) return true;
  if (type === 'application/json' || type.includes('*/*')) return false;
  throw new NotSupported(`answers of the type "${type}"`);
}

function resultAnswer(request: Request, result: Result): Response {
  const { body, isValue, rows, total, offset = 0, status } = result;
  if (total !== undefined && offset > total) {
    throw new ApiError(
      416,
      'PGRST103',
      'Requested range not satisfiable',
      `An offset of ${offset} was requested, but there are only ${total} rows.`,
    );
  }
  const range = rows > 0 ? `${offset}-${offset + rows - 1}` : '*';
  const isPart = status === 200 && total !== undefined && rows < total;
  // A list of one row without its brackets is that row.
  const text = wantsObject(request) && !isValue ? body?.slice(1, -1) : body;
  return new Response(request.method === 'HEAD' ? null : text, {
    status: isPart ? 206 : status,
    headers: {
      'content-range': `${range}/${total ?? '*'}`,
      ...(body !== undefined && { 'content-type': 'application/json; charset=utf-8' }),
    },
  });
}
