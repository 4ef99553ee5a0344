import type { Caller } from './backend.ts';
import { findCaller } from './backend.ts';
import { hasSecretKey } from './keys.ts';
import { Refusal } from './refusal.ts';

const MAX_BODY_BYTES = 2_000_000;

const crossOrigin = { 'Access-Control-Allow-Origin': '*' };

/** Callers are known by their token, never by a cookie, so any page may ask with any header. */
const preflight = (request: Request) =>
  new Response(null, {
    headers: {
      ...crossOrigin,
      'Access-Control-Allow-Methods': 'POST, OPTIONS',
      'Access-Control-Allow-Headers': request.headers.get('access-control-request-headers') ?? '',
      'Access-Control-Max-Age': '86400',
    },
  });

export type Body = Record<string, unknown>;

/** Answers POST requests of signed-in people with JSON, or with the response that `run` makes. */
export function serveForUser(
  run: (caller: Caller, body: Body, request: Request) => Promise<unknown>,
) {
  serve(async (request) => run(await findCaller(request), await readBody(request), request));
}

/** For the project's own jobs: only a secret key may call. */
export function serveForService(run: () => Promise<unknown>) {
  serve((request) => {
    if (!hasSecretKey(request)) throw new Refusal(401, 'not_authenticated');
    return run();
  });
}

export function serve(run: (request: Request) => Promise<unknown>) {
  Deno.serve(async (request) => {
    if (request.method === 'OPTIONS') return preflight(request);
    try {
      if (request.method !== 'POST') throw new Refusal(405, 'method_not_allowed');
      const answer = await run(request);
      if (!(answer instanceof Response)) return json(answer, 200);
      for (const [name, value] of Object.entries(crossOrigin)) answer.headers.set(name, value);
      return answer;
    } catch (error) {
      if (error instanceof Refusal) return json({ error: error.message }, error.status);
      console.error(error);
      return json({ error: 'unexpected_failure' }, 500);
    }
  });
}

const json = (body: unknown, status: number) =>
  Response.json(body, { status, headers: crossOrigin });

async function readBody(request: Request): Promise<Body> {
  const chunks: Uint8Array[] = [];
  let size = 0;
  for await (const chunk of request.body ?? []) {
    size += chunk.length;
    if (size > MAX_BODY_BYTES) throw new Refusal(413, 'body_too_large');
    chunks.push(chunk);
  }
  const text = await new Blob(chunks as BlobPart[]).text();
  try {
    const body: unknown = JSON.parse(text || '{}');
    if (body && typeof body === 'object' && !Array.isArray(body)) return body as Body;
  } catch {
    // Reported below, like any other body that is no object.
  }
  throw new Refusal(400, 'invalid_input');
}
