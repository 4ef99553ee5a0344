import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { mkdir, rename, rm, utimes } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';

import { tryLock } from './lock';

export const projectFolder = join(__dirname, '..');
const cacheFolder = join(projectFolder, '.local');

/** Another start may still be building or reading an earlier version for this long. */
const IN_USE_MS = 60 * 60_000;

/** A file or folder that is kept until one of its sources changes. */
export async function buildOnce(
  name: string,
  sources: string[],
  build: (path: string) => Promise<unknown>,
): Promise<string> {
  const path = join(cacheFolder, `${name}-${hashFiles(sources)}`);
  while (!existsSync(path)) {
    const lock = await tryLock(path);
    if (lock) await buildBeside(name, path, build).finally(() => lock.close());
    else await setTimeout(200);
  }
  await utimes(path, new Date(), new Date());
  return path;
}

async function buildBeside(name: string, path: string, build: (path: string) => Promise<unknown>) {
  if (existsSync(path)) return;
  await mkdir(cacheFolder, { recursive: true });
  const draft = `${path}.draft-${process.pid}`;
  await build(draft);
  // Where the lock is a file, two starts in the same instant can both get it; the first result stays.
  await rename(draft, path).catch((error: unknown) => {
    if (!existsSync(path)) throw error;
  });
  for (const other of readdirSync(cacheFolder).filter((each) => each.startsWith(`${name}-`))) {
    const otherPath = join(cacheFolder, other);
    const usedAt = statSync(otherPath, { throwIfNoEntry: false })?.mtimeMs ?? 0;
    const isUnused = otherPath !== path && Date.now() - usedAt > IN_USE_MS;
    if (isUnused) await rm(otherPath, { recursive: true, force: true });
  }
}

/** The files below a folder of the project, tests aside. */
export const sourcesIn = (folder: string) =>
  readdirSync(join(projectFolder, folder), { encoding: 'utf8', recursive: true })
    .filter((name) => /\.\w+$/.test(name) && !/\.test\.tsx?$/.test(name))
    .map((name) => join(folder, name))
    .sort();

function hashFiles(files: string[]): string {
  const hash = createHash('sha256');
  for (const file of files) hash.update(file).update(readFileSync(join(projectFolder, file)));
  return hash.digest('hex').slice(0, 16);
}
