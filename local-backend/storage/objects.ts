import { randomUUID } from 'node:crypto';
import { mkdirSync, mkdtempSync } from 'node:fs';
import { readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import type { Backend } from '../http';

export type Bucket = 'listing-photos' | 'chat-images';

export type StoredObject = { id: string; cacheControl: string };

const folders = new WeakMap<Backend, string>();

/** Where the files lie; a backend without a data folder drops them at its end. */
function filesFolder(backend: Backend): string {
  const known = folders.get(backend);
  if (known) return known;
  const folder = backend.folder
    ? join(backend.folder, 'files')
    : mkdtempSync(join(tmpdir(), 'brivola-'));
  mkdirSync(folder, { recursive: true });
  if (!backend.folder) backend.onClose(() => rm(folder, { recursive: true }));
  folders.set(backend, folder);
  return folder;
}

// Files go by random names, so no path from outside ever reaches the disk.
const fileOf = (backend: Backend, id: string) => join(filesFolder(backend), id);

/** Stores a JPEG. False: something already has this path. */
export async function saveObject(
  backend: Backend,
  bucket: Bucket,
  path: string,
  bytes: Uint8Array,
  cacheControl = 'public, max-age=31536000, immutable',
): Promise<boolean> {
  const id = randomUUID();
  await writeFile(fileOf(backend, id), bytes);
  const { affectedRows } = await backend.db.query(
    `insert into storage.objects (id, bucket_id, name, metadata) values ($1, $2, $3, $4)
     on conflict do nothing`,
    [id, bucket, path, { mimetype: 'image/jpeg', size: bytes.length, cacheControl }],
  );
  if (affectedRows) return true;
  await rm(fileOf(backend, id));
  return false;
}

export async function findObject(
  backend: Backend,
  bucket: Bucket,
  path: string,
): Promise<StoredObject | undefined> {
  const { rows } = await backend.db.query<StoredObject>(
    `select id, metadata ->> 'cacheControl' as "cacheControl"
     from storage.objects where bucket_id = $1 and name = $2`,
    [bucket, path],
  );
  return rows[0];
}

export const readObject = (backend: Backend, { id }: StoredObject) => readFile(fileOf(backend, id));

/** Deletes what exists of these paths and gives their names. */
export async function deleteObjects(
  backend: Backend,
  bucket: Bucket,
  paths: string[],
): Promise<string[]> {
  const { rows } = await backend.db.query<{ id: string; name: string }>(
    'delete from storage.objects where bucket_id = $1 and name = any($2) returning id, name',
    [bucket, paths],
  );
  await Promise.all(rows.map(({ id }) => rm(fileOf(backend, id), { force: true })));
  return rows.map(({ name }) => name);
}
