import { execFileSync } from 'node:child_process';
import { chownSync, existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Pool } from 'pg';

import { databaseFiles } from '../../local-backend/database';

/** The folder of the system's Postgres programs, if it has any. */
export const postgresPrograms = findPrograms();

function findPrograms() {
  try {
    const folder = execFileSync('pg_config', ['--bindir'], { encoding: 'utf8' }).trim();
    return existsSync(join(folder, 'initdb')) ? folder : undefined;
  } catch {
    return undefined;
  }
}

/** Starts a server of its own in a temporary folder and runs the migrations on it. */
export async function openOrdinaryPostgres() {
  const folder = mkdtempSync(join(tmpdir(), 'brivola-postgres-'));
  const owner = unprivilegedUser();
  if (owner) chownSync(folder, owner.uid, owner.gid);
  const run = (program: string, ...options: string[]) =>
    execFileSync(join(postgresPrograms!, program), ['-D', join(folder, 'data'), ...options], {
      cwd: folder,
      stdio: 'ignore',
      ...owner,
    });
  run('initdb', '-A', 'trust', '-U', 'postgres', '-E', 'UTF8', '--no-sync');
  run(
    'pg_ctl',
    '-w',
    '-l',
    join(folder, 'log'),
    '-o',
    `-c listen_addresses= -k ${folder} -F`,
    'start',
  );

  const pool = new Pool({ host: folder, user: 'postgres', database: 'postgres', max: 8 });
  const close = async () => {
    await pool.end();
    run('pg_ctl', '-w', '-m', 'immediate', 'stop');
    rmSync(folder, { recursive: true });
  };
  try {
    for (const file of databaseFiles()) {
      await pool.query(readFileSync(join(__dirname, '../..', file), 'utf8')).catch((error) => {
        throw new Error(`${file}: ${error.message}`);
      });
    }
  } catch (error) {
    await close();
    throw error;
  }
  return {
    query: (text: string, values?: unknown[]) => pool.query(text, values),
    exec: (text: string) => pool.query(text),
    async transaction<T>(work: (tx: unknown) => Promise<T>) {
      const client = await pool.connect();
      try {
        await client.query('begin');
        const result = await work(client);
        await client.query('commit');
        return result;
      } catch (error) {
        await client.query('rollback');
        throw error;
      } finally {
        client.release();
      }
    },
    close,
  };
}

/** Postgres refuses to run as root. */
function unprivilegedUser() {
  if (process.getuid?.() !== 0) return undefined;
  const id = (option: string) =>
    Number(execFileSync('id', [option, 'nobody'], { encoding: 'utf8' }));
  return { uid: id('-u'), gid: id('-g') };
}
