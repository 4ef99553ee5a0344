import type { PGlite } from '@electric-sql/pglite';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { copyFile, link, mkdir, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import { buildOnce, projectFolder, sourcesIn } from './build-once';
import { databaseFiles, openDatabase } from './database';
import { catchUp } from './demo/catch-up';

// Read at once: a blob that reads the file later fails when another start has marked it as used.
const readSnapshot = async (path: string) => new Blob([await readFile(path)]);

/** A database with the reference data, in memory. */
export async function openPreparedDatabase(): Promise<PGlite> {
  return openDatabase({ seed: true, snapshot: await readSnapshot(await prepareReferenceData()) });
}

/** The database of a data folder; a new folder starts with the reference or the demo data. */
export async function openDataFolder(folder: string, { demo = false } = {}): Promise<PGlite> {
  const database = join(folder, 'database');
  if (!existsSync(database)) {
    const demoFolder = demo && (await prepareDemoData());
    if (demoFolder) await shareFiles(join(demoFolder, 'files'), join(folder, 'files'));
    const snapshot = demoFolder ? join(demoFolder, 'database.tar') : await prepareReferenceData();
    // Filled beside and renamed, so that a start which is cut short leaves no half a database.
    const draft = `${database}.draft`;
    await rm(draft, { recursive: true, force: true });
    const db = await openDatabase({ folder: draft, snapshot: await readSnapshot(snapshot) });
    if (demo) await catchUp(db);
    await db.close();
    await rename(draft, database);
  }
  return openDatabase({ folder: database, seed: true });
}

export async function saveSnapshot(db: PGlite, path: string) {
  const dump = await db.dumpDataDir('none');
  await db.close();
  await writeFile(path, new Uint8Array(await dump.arrayBuffer()));
}

const databaseSources = () => [
  'node_modules/@electric-sql/pglite/package.json',
  ...databaseFiles({ seed: true }),
];

const prepareReferenceData = () =>
  buildOnce('database', databaseSources(), async (path) =>
    saveSnapshot(await openDatabase({ seed: true }), path),
  );

function prepareDemoData() {
  const sources = [
    ...databaseSources(),
    ...sourcesIn('local-backend/demo'),
    'local-backend/auth/passwords.ts',
    'supabase/functions/google-places/known-places.json',
  ];
  return buildOnce('demo', sources, async (path) => {
    console.error('Preparing the demo data. Only the first start takes this long.');
    // A process of its own, because the demo data lives through months by turning the clock.
    const command = ['--import', 'tsx', join(__dirname, 'demo/build.ts'), path];
    const build = spawn(process.execPath, command, { cwd: projectFolder, stdio: ['ignore', 2, 2] });
    const [code] = await once(build, 'exit');
    if (code !== 0) throw new Error('The demo data could not be prepared.');
  });
}

/** A stored file never changes, so that all data folders of one disk can share it. */
async function shareFiles(from: string, to: string) {
  await rm(to, { recursive: true, force: true });
  await mkdir(to, { recursive: true });
  const share = (file: string, copy: string) => link(file, copy).catch(() => copyFile(file, copy));
  await Promise.all((await readdir(from)).map((name) => share(join(from, name), join(to, name))));
}
