import { execFileSync } from 'node:child_process';
import { chownSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Pool, types, type PoolClient } from 'pg';

import { databaseFiles } from '../../local-backend/database';
import { postgresPrograms } from './postgres-programs';

// Values come and go as with the embedded database: counts as numbers, lists of objects as JSON.
types.setTypeParser(types.builtins.INT8, Number);
const asParameter = (value: unknown) =>
  Array.isArray(value) && typeof value[0] === 'object' ? JSON.stringify(value) : value;
const queryOn = (client: Pool | PoolClient) => (text: string, values?: unknown[]) =>
  client.query(text, values?.map(asParameter));

/** Starts a server of its own in a temporary folder and runs the migrations on it. */
export async function openOrdinaryPostgres() {
  const programs = await postgresPrograms();
  const folder = mkdtempSync(join(tmpdir(), 'brivola-postgres-'));
  const owner = unprivilegedUser();
  if (owner) chownSync(folder, owner.uid, owner.gid);
  const run = (program: string, ...options: string[]) =>
    execFileSync(join(programs, program), ['-D', join(folder, 'data'), ...options], {
      cwd: folder,
      stdio: ['ignore', 'ignore', 'inherit'],
      ...owner,
    });
  run('initdb', '-A', 'trust', '-U', 'postgres', '-E', 'UTF8', '--no-locale', '--no-sync');
  run(
    'pg_ctl',
    '-w',
    '--timeout=300',
    '-l',
    join(folder, 'log'),
    '-o',
    `-c listen_addresses= -k ${folder} -F`,
    'start',
  );

  const pool = new Pool({ host: folder, user: 'postgres', database: 'postgres', max: 8 });
  // Its last connections may still be closing when the server stops.
  pool.on('error', () => {});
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
    query: queryOn(pool),
    exec: (text: string) => pool.query(text),
    async transaction<T>(work: (tx: unknown) => Promise<T>) {
      const client = await pool.connect();
      try {
        await client.query('begin');
        const result = await work({ query: queryOn(client) });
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
