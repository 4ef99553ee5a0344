import { serviceHeaders, userHeaders } from './keys.ts';
import { Refusal } from './refusal.ts';

const url = Deno.env.get('SUPABASE_URL')!;

export type Caller = { id: string; token: string };

const bearer = (request: Request) =>
  request.headers.get('authorization')?.match(/^Bearer\s+(\S+)$/i)?.[1] ?? '';

/** Only the auth service can tell who calls: a token may be a guest's, or of an ended session. */
export async function findCaller(request: Request): Promise<Caller> {
  const token = bearer(request);
  const answer = await fetch(`${url}/auth/v1/user`, { headers: userHeaders(token) });
  const user = await answer.json();
  if (answer.ok) return { id: user.id, token };
  if (answer.status >= 500 || answer.status === 429) {
    throw new Error(`The auth service answered ${answer.status}`);
  }
  const isDeleted = (user.error_code ?? user.code) === 'user_not_found';
  throw new Refusal(401, isDeleted ? 'account_deleted' : 'not_authenticated');
}

async function callBackend(path: string, init: RequestInit): Promise<unknown> {
  const answer = await fetch(url + path, init);
  const text = await answer.text();
  if (!answer.ok) throw new Error(`${path.split('?')[0]} answered ${answer.status}: ${text}`);
  return text ? JSON.parse(text) : null;
}

/** Rows as the caller may read them: what row security hides is missing here too. */
export async function readRows<Row>(
  { token }: Caller,
  table: string,
  query: Record<string, string>,
): Promise<Row[]> {
  const path = `/rest/v1/${table}?${new URLSearchParams(query)}`;
  return (await callBackend(path, { headers: userHeaders(token) })) as Row[];
}

/** Runs one of the procedures that only server functions may call. */
export async function callProcedure<Result>(name: string, parameters: object): Promise<Result> {
  const body = JSON.stringify(parameters);
  return (await callBackend(`/rest/v1/rpc/${name}`, {
    method: 'POST',
    headers: serviceHeaders,
    body,
  })) as Result;
}

type QuotaKind = 'upload' | 'image_search' | 'ai' | 'places';

export async function useQuota(caller: Caller, kind: QuotaKind) {
  const parameters = { p_user_id: caller.id, p_kind: kind };
  if (!(await callProcedure<boolean>('svc_use_quota', parameters))) {
    throw new Refusal(429, 'rate_limited');
  }
}

export async function deleteAuthUser(id: string) {
  const answer = await fetch(`${url}/auth/v1/admin/users/${id}`, {
    method: 'DELETE',
    headers: serviceHeaders,
    body: '{}',
  });
  await answer.body?.cancel();
  if (!answer.ok && answer.status !== 404) {
    throw new Error(`The auth service refused to delete a user: ${answer.status}`);
  }
}

export type Bucket = 'listing-photos' | 'chat-images';

const storage = (path: string, method: string, body: object) =>
  callBackend(`/storage/v1${path}`, {
    method,
    headers: serviceHeaders,
    body: JSON.stringify(body),
  });

/** An address that takes one PUT of this object. */
export async function signUpload(bucket: Bucket, path: string) {
  const signed = await storage(`/object/upload/sign/${bucket}/${path}`, 'POST', {});
  return { url: `${url}/storage/v1${(signed as { url: string }).url}`, path };
}

export async function signDownloads(bucket: Bucket, paths: string[], seconds: number) {
  const signed = await storage(`/object/sign/${bucket}`, 'POST', { paths, expiresIn: seconds });
  const urls: Record<string, string> = {};
  for (const { path, signedURL } of signed as { path: string; signedURL: string | null }[]) {
    if (signedURL) urls[path] = `${url}/storage/v1${signedURL}`;
  }
  return urls;
}

export const deleteFiles = (bucket: Bucket, prefixes: string[]) =>
  storage(`/object/${bucket}`, 'DELETE', { prefixes });

export type StoredFile = { bucket: Bucket; path: string };

/** Deletes those of these files that no row names; answers how many. */
export async function discardFiles(files: StoredFile[]): Promise<number> {
  let count = 0;
  for (const bucket of new Set(files.map((file) => file.bucket))) {
    const paths = files.filter((file) => file.bucket === bucket).map((file) => file.path);
    for (let start = 0; start < paths.length; start += 100) {
      const prefixes = await callProcedure<string[]>('svc_unreferenced_media', {
        p_bucket: bucket,
        p_paths: paths.slice(start, start + 100),
      });
      if (prefixes.length > 0) await deleteFiles(bucket, prefixes);
      count += prefixes.length;
    }
  }
  return count;
}

export const publicAddress = (path: string) => {
  const media = Deno.env.get('MEDIA_URL')?.replace(/\/$/, '');
  return `${media || `${url}/storage/v1/object/public/listing-photos`}/${path}`;
};
