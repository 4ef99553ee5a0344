import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { Pool, types, type PoolClient } from 'pg';

import { databaseFiles } from '../../local-backend/database';
import { postgresPrograms } from './postgres-programs';
import { startPostgres } from './postgres-server';

// Values come and go as with the embedded database: counts as numbers, lists of objects as JSON.
types.setTypeParser(types.builtins.INT8, Number);
const asParameter = (value: unknown) =>
  Array.isArray(value) && typeof value[0] === 'object' ? JSON.stringify(value) : value;
const queryOn = (client: Pool | PoolClient) => (text: string, values?: unknown[]) =>
  client.query(text, values?.map(asParameter));

/** Starts a server of its own and runs the migrations on it. */
export async function openOrdinaryPostgres() {
  const { folder, stop } = startPostgres(postgresPrograms());
  const pool = new Pool({ host: folder, user: 'postgres', database: 'postgres', max: 8 });
  // Its last connections may still be closing when the server stops.
  pool.on('error', () => {});
  const close = async () => {
    await pool.end();
    stop();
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
