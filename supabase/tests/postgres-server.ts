import { execFileSync } from 'node:child_process';
import { chownSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** An empty server in a temporary folder, which also holds its socket. */
export function startPostgres(
  programs: string,
  { superuser = 'postgres', settings = [] as string[] } = {},
) {
  const folder = mkdtempSync(join(tmpdir(), 'brivola-postgres-'));
  const owner = unprivilegedUser();
  if (owner) chownSync(folder, owner.uid, owner.gid);
  const run = (program: string, ...options: string[]) =>
    execFileSync(join(programs, program), ['-D', join(folder, 'data'), ...options], {
      cwd: folder,
      stdio: ['ignore', 'ignore', 'inherit'],
      ...owner,
    });
  run('initdb', '-A', 'trust', '-U', superuser, '-E', 'UTF8', '--no-locale', '--no-sync');
  const options = ['listen_addresses=', ...settings].map((setting) => `-c ${setting}`).join(' ');
  run(
    'pg_ctl',
    '-w',
    '--timeout=300',
    '-l',
    join(folder, 'log'),
    '-o',
    `${options} -k ${folder} -F`,
    'start',
  );
  const stop = () => {
    run('pg_ctl', '-w', '-m', 'immediate', 'stop');
    rmSync(folder, { recursive: true });
  };
  return { folder, stop };
}

/** Postgres refuses to run as root. */
function unprivilegedUser() {
  if (process.getuid?.() !== 0) return undefined;
  const id = (option: string) =>
    Number(execFileSync('id', [option, 'nobody'], { encoding: 'utf8' }));
  return { uid: id('-u'), gid: id('-g') };
}
