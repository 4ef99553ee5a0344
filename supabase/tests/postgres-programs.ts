import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { setTimeout } from 'node:timers/promises';

import { tryLock } from '../../local-backend/lock';

const DEBIAN_FOLDERS = [15, 16, 17, 18].map((version) => `/usr/lib/postgresql/${version}/bin`);

/** The folder from `POSTGRES_BIN`, the system's own, or as root on Debian from the system's packages. */
export async function postgresPrograms(): Promise<string> {
  // Another test may be halfway through installing them.
  let lock = await tryLock('postgres programs');
  for (; !lock; lock = await tryLock('postgres programs')) await setTimeout(200);
  try {
    const folder = process.env.POSTGRES_BIN ?? find() ?? install();
    if (folder) return folder;
  } finally {
    lock.close();
  }
  throw new Error(
    'This test needs an ordinary Postgres 15 or newer: install it, or set POSTGRES_BIN to the folder of its initdb.',
  );
}

const find = () =>
  [...DEBIAN_FOLDERS, ...(process.env.PATH ?? '').split(delimiter)].find((folder) =>
    ['initdb', 'pg_ctl'].every((program) => existsSync(join(folder, program))),
  );

function install() {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return undefined;
  console.error('Installing Postgres…');
  const apt = (...words: string[]) =>
    execFileSync('apt-get', ['-q', '-o', 'DPkg::Lock::Timeout=600', ...words], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
  apt('update');
  apt('install', '-y', '--no-install-recommends', 'postgresql');
  return find();
}
