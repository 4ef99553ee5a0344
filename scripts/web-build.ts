import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';

import { tryLock } from '../local-backend/lock';

import { EXPO } from './processes';

/** Addresses that stand in the build; whoever serves it puts the real ones in their place. */
export const BUILD_ADDRESSES = {
  EXPO_PUBLIC_BACKEND_URL: 'http://backend.brivola.invalid',
  EXPO_PUBLIC_MEDIA_URL: 'http://backend.brivola.invalid/media',
  EXPO_PUBLIC_WEB_ORIGIN: 'http://web.brivola.invalid',
};

export type BuildOptions = {
  /** Adds the gallery and the playgrounds, which no shipped build has. */
  withWorkbench?: boolean;
};

const SOURCE_FOLDERS = ['src', 'assets', 'public', 'patches'];
const SOURCE_FILES = ['app.config.ts', 'babel.config.js', 'metro.config.js', 'package-lock.json'];
const KEEP_OLD_BUILDS_MS = 3600e3;

function sourceHash() {
  const inFolders = SOURCE_FOLDERS.filter((folder) => fs.existsSync(folder)).flatMap((folder) =>
    fs
      .readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .map((name) => `${folder}/${name}`),
  );
  const hash = createHash('sha256');
  for (const file of [...SOURCE_FILES, ...inFolders.sort()]) {
    if (/\.test\.tsx?$/.test(file) || !fs.statSync(file).isFile()) continue;
    hash.update(file).update(fs.readFileSync(file));
  }
  return hash.digest('hex').slice(0, 16);
}

/** The folder of the production web build; builds it only when its sources have changed. */
export async function webBuild(options: BuildOptions = {}): Promise<string> {
  const builds = path.resolve('.local', 'web');
  const folder = path.join(builds, sourceHash() + (options.withWorkbench ? '-workbench' : ''));
  if (fs.existsSync(folder)) return folder;
  let lock = await tryLock(folder);
  // Another process is building it.
  for (; !lock; lock = await tryLock(folder)) await setTimeout(200);
  try {
    if (fs.existsSync(folder)) return folder;
    await exportApp('web', `${folder}.draft`, options);
    fs.renameSync(`${folder}.draft`, folder);
  } finally {
    lock.close();
  }
  for (const old of fs.readdirSync(builds).map((name) => path.join(builds, name))) {
    const changedAt = fs.statSync(old, { throwIfNoEntry: false })?.mtimeMs ?? Date.now();
    if (Date.now() - changedAt > KEEP_OLD_BUILDS_MS)
      fs.rmSync(old, { recursive: true, force: true });
  }
  return folder;
}

/** A production build for one platform; phones get real Hermes bytecode. */
export function exportApp(
  platform: 'web' | 'android' | 'ios',
  folder: string,
  { withWorkbench }: BuildOptions = {},
): Promise<void> {
  return new Promise((resolve, reject) => {
    const child = spawn(
      process.execPath,
      [EXPO, 'export', '-p', platform, '--output-dir', folder],
      {
        env: {
          ...process.env,
          ...BUILD_ADDRESSES,
          BRIVOLA_WITH_WORKBENCH: withWorkbench ? '1' : '',
          CI: '1',
          EXPO_OFFLINE: '1',
          EXPO_NO_TELEMETRY: '1',
        },
        stdio: ['ignore', 'pipe', 'pipe'],
      },
    );
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    child.on('exit', (code) =>
      code === 0 ? resolve() : reject(new Error(`The ${platform} build failed:\n${output}`)),
    );
  });
}
