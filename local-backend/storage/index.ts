import type { Backend } from '../http';
import { hasServiceKey, json, notSupported, readToken, signToken } from '../http';
import type { Bucket } from './objects';
import { deleteObjects, findObject, readObject, saveObject } from './objects';

const MAX_BYTES = 10 * 1024 * 1024;
const UPLOAD_SECONDS = 2 * 60 * 60;

const refuse = (status: number, error: string, message: string) =>
  json({ statusCode: String(status), error, message }, 400);

const notFound = () => refuse(404, 'not_found', 'Object not found');

// A key of its own: a signed address must not count as a token of the backend.
const secretFor = (backend: Backend, use: 'upload' | 'download') => `${backend.jwtSecret} ${use}`;

function sign(backend: Backend, use: 'upload' | 'download', object: string, seconds: number) {
  const exp = Math.floor(Date.now() / 1000) + seconds;
  return signToken({ role: 'anon', object, exp }, secretFor(backend, use));
}

function isSigned(backend: Backend, use: 'upload' | 'download', object: string, url: URL) {
  const claims = readToken(url.searchParams.get('token') ?? '', secretFor(backend, use));
  return typeof claims === 'object' && claims.object === object;
}

/** Objects of the two buckets: public addresses, signed uploads and downloads, deletion. */
export async function handleStorage(request: Request, backend: Backend): Promise<Response> {
  const url = new URL(request.url);
  const match = url.pathname.match(
    /^\/storage\/v1\/object\/(?:(public|sign|upload\/sign)\/)?(listing-photos|chat-images)(?:\/([\w/.-]+))?$/,
  );
  if (!match) return notSupported(`${request.method} ${url.pathname}`);
  const [, access = 'object', , path = ''] = match;
  const bucket = match[2] as Bucket;
  const object = `${bucket}/${path}`;

  switch (`${request.method} ${access}`) {
    case 'GET public':
      return bucket === 'listing-photos' ? sendObject(backend, bucket, path) : notFound();
    case 'GET sign':
      return isSigned(backend, 'download', object, url)
        ? sendObject(backend, bucket, path)
        : refuse(400, 'InvalidJWT', 'The address is not signed for this object or has expired');
    case 'PUT upload/sign':
      return isSigned(backend, 'upload', object, url)
        ? receiveObject(request, backend, bucket, path)
        : refuse(400, 'InvalidJWT', 'The address is not signed for this object or has expired');
  }

  if (!hasServiceKey(request, backend)) {
    return refuse(403, 'Unauthorized', 'new row violates row-level security policy');
  }
  switch (`${request.method} ${access}`) {
    case 'POST upload/sign': {
      const token = sign(backend, 'upload', object, UPLOAD_SECONDS);
      return json({ url: `/object/upload/sign/${object}?token=${token}`, token });
    }
    case 'POST sign': {
      if (path) return notSupported('signing one download, use a list');
      const { paths, expiresIn } = (await request.json()) as { paths: string[]; expiresIn: number };
      const answers = paths.map(async (each) => {
        if (!(await findObject(backend, bucket, each))) {
          return { path: each, signedURL: null, error: 'Object not found' };
        }
        const token = sign(backend, 'download', `${bucket}/${each}`, expiresIn);
        return {
          path: each,
          signedURL: `/object/sign/${bucket}/${each}?token=${token}`,
          error: null,
        };
      });
      return json(await Promise.all(answers));
    }
    case 'DELETE object': {
      const { prefixes } = (await request.json()) as { prefixes: string[] };
      const deleted = await deleteObjects(backend, bucket, prefixes);
      return json(deleted.map((name) => ({ bucket_id: bucket, name })));
    }
    default:
      return notSupported(`${request.method} ${url.pathname}`);
  }
}

async function sendObject(backend: Backend, bucket: Bucket, path: string): Promise<Response> {
  const stored = await findObject(backend, bucket, path);
  if (!stored) return notFound();
  return new Response(new Uint8Array(await readObject(backend, stored)), {
    headers: { 'content-type': 'image/jpeg', 'cache-control': stored.cacheControl },
  });
}

async function receiveObject(
  request: Request,
  backend: Backend,
  bucket: Bucket,
  path: string,
): Promise<Response> {
  if (request.headers.get('content-type') !== 'image/jpeg') {
    return refuse(415, 'invalid_mime_type', 'Only image/jpeg is supported');
  }
  const bytes = await readLimited(request, MAX_BYTES);
  if (!bytes) {
    return refuse(413, 'Payload too large', 'The object exceeded the maximum allowed size');
  }
  const cacheControl = request.headers.get('cache-control') ?? 'no-cache';
  const isNew = await saveObject(backend, bucket, path, bytes, cacheControl);
  return isNew
    ? json({ Key: `${bucket}/${path}` })
    : refuse(409, 'Duplicate', 'The resource already exists');
}

async function readLimited(request: Request, limit: number): Promise<Uint8Array | null> {
  const chunks: Uint8Array[] = [];
  let size = 0;
  for await (const chunk of (request.body ?? []) as unknown as AsyncIterable<Uint8Array>) {
    size += chunk.length;
    if (size > limit) return null;
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}
