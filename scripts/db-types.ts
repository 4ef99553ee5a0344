// Writes the types of the database that the migrations make; --check only tells whether they fit.
import { PGLiteSocketServer } from '@electric-sql/pglite-socket';
import { execFile } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { format, resolveConfig } from 'prettier';

import { openDatabase } from '../local-backend/database';

const projectFolder = join(__dirname, '..');
const typesFile = join(projectFolder, 'src/data/backend/database.types.ts');
const generator = join(projectFolder, 'node_modules/@supabase/postgres-meta/dist/server/server.js');

async function generateTypes(): Promise<string> {
  const db = await openDatabase();
  const server = new PGLiteSocketServer({ db, host: '127.0.0.1', port: 0, maxConnections: 10 });
  await server.start();
  try {
    const { stdout } = await promisify(execFile)(process.execPath, [generator], {
      maxBuffer: 64 * 1024 * 1024,
      env: {
        ...process.env,
        PG_META_DB_URL: `postgresql://postgres@${server.getServerConn()}/postgres?sslmode=disable`,
        PG_META_GENERATE_TYPES: 'typescript',
        PG_META_GENERATE_TYPES_INCLUDED_SCHEMAS: 'public',
        PG_META_GENERATE_TYPES_DETECT_ONE_TO_ONE_RELATIONSHIPS: 'true',
        PG_META_POSTGREST_VERSION: '13',
      },
    });
    return format(stdout, { ...(await resolveConfig(typesFile)), filepath: typesFile });
  } finally {
    await server.stop();
    await db.close();
  }
}

async function main() {
  const types = await generateTypes();
  if (!process.argv.includes('--check')) return writeFileSync(typesFile, types);
  if (existsSync(typesFile) && readFileSync(typesFile, 'utf8') === types) return;
  console.error('The database types are out of date. Run: npm run types');
  process.exitCode = 1;
}

main().catch((error) => {
  console.error(error);
  process.exit(1);
});
