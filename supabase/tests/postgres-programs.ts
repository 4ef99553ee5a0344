import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { setTimeout } from 'node:timers/promises';

import { tryLock } from '../../local-backend/lock';

const DEBIAN_FOLDERS = [15, 16, 17, 18].map((version) => `/usr/lib/postgresql/${version}/bin`);

/** The folder from `POSTGRES_BIN`, the system's own, or as root on Debian from the system's packages. */
export const postgresPrograms = () =>
  alone(() => {
    const folder = process.env.POSTGRES_BIN ?? find() ?? (install('postgresql') && find());
    if (folder) return folder;
    throw new Error(
      'This test needs an ordinary Postgres 15 or newer: install it, or set POSTGRES_BIN to the folder of its initdb.',
    );
  });

/** The same with the scheduler pg_cron. */
export async function hostedPostgresPrograms() {
  const programs = await postgresPrograms();
  const config = (option: string) =>
    execFileSync(join(programs, 'pg_config'), [option], { encoding: 'utf8' }).trim();
  const extensions = join(config('--sharedir'), 'extension');
  const has = (name: string) => existsSync(join(extensions, `${name}.control`));
  const version = config('--version').match(/\d+/)?.[0];
  await alone(() => has('pg_cron') || install(`postgresql-${version}-cron`));
  if (!has('pg_cron')) throw new Error(`This test needs the extension pg_cron in ${extensions}.`);
  return programs;
}

/** Another test may be halfway through installing. */
async function alone<T>(work: () => T): Promise<T> {
  let lock = await tryLock('postgres programs');
  for (; !lock; lock = await tryLock('postgres programs')) await setTimeout(200);
  try {
    return work();
  } finally {
    lock.close();
  }
}

const find = () =>
  [...DEBIAN_FOLDERS, ...(process.env.PATH ?? '').split(delimiter)].find((folder) =>
    ['initdb', 'pg_ctl'].every((program) => existsSync(join(folder, program))),
  );

function install(name: string) {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return false;
  console.error(`Installing ${name}…`);
  const apt = (...words: string[]) =>
    execFileSync('apt-get', ['-q', '-o', 'DPkg::Lock::Timeout=600', ...words], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
  apt('update');
  apt('install', '-y', '--no-install-recommends', name);
  return true;
}
