import type { PGlite } from '@electric-sql/pglite';
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import {
  existsSync,
  mkdirSync,
  openAsBlob,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
} from 'node:fs';
import { cp, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';

import { databaseFiles, openDatabase } from './database';
import { tryLock } from './lock';

const projectFolder = join(__dirname, '..');
const cacheFolder = join(projectFolder, '.local');

/** A database with the reference data, in memory. */
export async function openPreparedDatabase(): Promise<PGlite> {
  return openDatabase({ seed: true, snapshot: await openAsBlob(await prepareReferenceData()) });
}

/** The database of a data folder; a new folder starts with the reference or the demo data. */
export async function openDataFolder(folder: string, { demo = false } = {}): Promise<PGlite> {
  const database = join(folder, 'database');
  if (!existsSync(database)) {
    const demoFolder = demo && (await prepareDemoData());
    if (demoFolder) await cp(join(demoFolder, 'files'), join(folder, 'files'), { recursive: true });
    const snapshot = demoFolder ? join(demoFolder, 'database.tar') : await prepareReferenceData();
    // Filled beside and renamed, so that a start which is cut short leaves no half a database.
    const draft = `${database}.draft`;
    rmSync(draft, { recursive: true, force: true });
    const db = await openDatabase({ folder: draft, snapshot: await openAsBlob(snapshot) });
    await db.close();
    renameSync(draft, database);
  }
  return openDatabase({ folder: database, seed: true });
}

const prepareReferenceData = () =>
  buildOnce('database', databaseFiles({ seed: true }), async (path) => {
    const db = await openDatabase({ seed: true });
    const dump = await db.dumpDataDir('none');
    await db.close();
    await writeFile(path, new Uint8Array(await dump.arrayBuffer()));
  });

function prepareDemoData() {
  const sources = readdirSync(join(__dirname, 'demo'), { encoding: 'utf8', recursive: true })
    .filter((name) => /\.\w+$/.test(name))
    .map((name) => join('local-backend/demo', name));
  return buildOnce('demo', [...databaseFiles({ seed: true }), ...sources], async (path) => {
    console.error('Preparing the demo data. Only the first start takes this long.');
    // A process of its own, because the demo data lives through months by turning the clock.
    const command = ['--import', 'tsx', join(__dirname, 'demo/build.ts'), path];
    const build = spawn(process.execPath, command, { cwd: projectFolder, stdio: ['ignore', 2, 2] });
    const [code] = await once(build, 'exit');
    if (code !== 0) throw new Error('The demo data could not be prepared.');
  });
}

/** A file or folder that is kept until one of its sources changes. */
async function buildOnce(name: string, sources: string[], build: (path: string) => Promise<void>) {
  const path = join(cacheFolder, `${name}-${hashFiles(sources)}`);
  if (existsSync(path)) return path;
  mkdirSync(cacheFolder, { recursive: true });
  let lock = await tryLock(path);
  // Another start is building it.
  for (; !lock; lock = await tryLock(path)) await setTimeout(200);
  if (!existsSync(path)) {
    const draft = `${path}.draft`;
    rmSync(draft, { recursive: true, force: true });
    await build(draft);
    for (const old of readdirSync(cacheFolder).filter((each) => each.startsWith(`${name}-`))) {
      const oldPath = join(cacheFolder, old);
      if (oldPath !== draft) rmSync(oldPath, { recursive: true, force: true });
    }
    renameSync(draft, path);
  }
  lock.close();
  return path;
}

function hashFiles(files: string[]): string {
  const hash = createHash('sha256');
  for (const file of ['node_modules/@electric-sql/pglite/package.json', ...files]) {
    hash.update(file).update(readFileSync(join(projectFolder, file)));
  }
  return hash.digest('hex').slice(0, 16);
}
