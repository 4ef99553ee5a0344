import { PGlite } from '@electric-sql/pglite';
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm';
import { unaccent } from '@electric-sql/pglite/contrib/unaccent';
import { existsSync, mkdirSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const projectFolder = join(__dirname, '..');

type OpenOptions = {
  /** Keeps the data between runs; without it everything stays in memory. */
  folder?: string;
  /** Also loads the reference data of supabase/seed.sql. */
  seed?: boolean;
  /** A dump of a prepared database to start from. */
  snapshot?: Blob;
};

/** Opens the embedded Postgres and runs every SQL file that it has not seen yet. */
export async function openDatabase({
  folder,
  seed = false,
  snapshot,
}: OpenOptions = {}): Promise<PGlite> {
  if (folder) mkdirSync(folder, { recursive: true });
  const db = await PGlite.create({
    dataDir: folder,
    loadDataDir: snapshot,
    extensions: { pg_trgm, unaccent },
  });
  try {
    await db.exec(`
      create schema if not exists local_backend;
      create table if not exists local_backend.applied_files (name text primary key);
    `);
    const { rows } = await db.query<{ name: string }>(
      'select name from local_backend.applied_files',
    );
    const applied = new Set(rows.map((row) => row.name));
    for (const file of databaseFiles({ seed })) {
      if (!applied.has(file)) await applyFile(db, file);
    }
    return db;
  } catch (error) {
    await db.close();
    throw error;
  }
}

/** The SQL files that make up the database, in the order in which they run. */
export function databaseFiles({ seed = false } = {}): string[] {
  const files = [
    ...sqlFiles('local-backend/sql'),
    ...sqlFiles('supabase/migrations').filter((file) => !file.includes('_hosted_')),
  ];
  const seedFile = 'supabase/seed.sql';
  return seed && existsSync(join(projectFolder, seedFile)) ? [...files, seedFile] : files;
}

function sqlFiles(folder: string): string[] {
  return readdirSync(join(projectFolder, folder))
    .filter((name) => name.endsWith('.sql'))
    .sort()
    .map((name) => `${folder}/${name}`);
}

async function applyFile(db: PGlite, file: string) {
  const sql = readFileSync(join(projectFolder, file), 'utf8');
  try {
    await db.transaction(async (tx) => {
      await tx.exec(sql);
      await tx.query('insert into local_backend.applied_files (name) values ($1)', [file]);
    });
  } catch (error) {
    throw new Error(`${file}: ${describe(error, sql)}`, { cause: error });
  }
}

function describe(error: unknown, sql: string): string {
  if (!(error instanceof Error)) return String(error);
  const position = Number((error as Error & { position?: string }).position);
  return position
    ? `${error.message} (line ${sql.slice(0, position).split('\n').length})`
    : error.message;
}
