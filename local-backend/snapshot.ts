import type { PGlite } from '@electric-sql/pglite';
import { createHash } from 'node:crypto';
import {
  existsSync,
  mkdirSync,
  openAsBlob,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
} from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import { databaseFiles, openDatabase } from './database';

const projectFolder = join(__dirname, '..');
const cacheFolder = join(projectFolder, '.local');

/** The database with reference data; a new one starts from a copy that an earlier start prepared. */
export async function openPreparedDatabase(folder?: string): Promise<PGlite> {
  if (!folder) return openDatabase({ seed: true, snapshot: await readSnapshot() });
  if (!existsSync(folder)) {
    // Filled beside and renamed, so that a start which is cut short leaves no half a database.
    const draft = `${folder}.draft`;
    rmSync(draft, { recursive: true, force: true });
    const db = await openDatabase({ folder: draft, seed: true, snapshot: await readSnapshot() });
    await db.close();
    renameSync(draft, folder);
  }
  return openDatabase({ folder, seed: true });
}

async function readSnapshot(): Promise<Blob> {
  const name = `prepared-${hashFiles(databaseFiles({ seed: true }))}.tar`;
  const path = join(cacheFolder, name);
  if (!existsSync(path)) await prepare(path);
  return openAsBlob(path);
}

function hashFiles(files: string[]): string {
  const hash = createHash('sha256');
  const engine = join(projectFolder, 'node_modules/@electric-sql/pglite/package.json');
  for (const file of [engine, ...files.map((each) => join(projectFolder, each))]) {
    hash.update(file).update(readFileSync(file));
  }
  return hash.digest('hex').slice(0, 16);
}

async function prepare(path: string) {
  const db = await openDatabase({ seed: true });
  const dump = await db.dumpDataDir('none');
  await db.close();
  mkdirSync(cacheFolder, { recursive: true });
  for (const name of readdirSync(cacheFolder)) {
    if (/^prepared-\w+\.tar$/.test(name)) rmSync(join(cacheFolder, name), { force: true });
  }
  // Renamed when whole, for the same reason.
  const draft = `${path}.${process.pid}`;
  await writeFile(draft, new Uint8Array(await dump.arrayBuffer()));
  renameSync(draft, path);
}
