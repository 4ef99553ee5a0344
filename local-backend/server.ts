import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';

import { startJobs } from './jobs';
import { answerSql } from './sql-channel';
import { startBackend } from './start';

const HELP = 'npm run backend -- [--port N] [--host ADDRESS] [--folder DIR | --fresh] [--demo]';

async function main() {
  const { values } = parseArgs({
    options: {
      port: { type: 'string', default: '0' },
      host: { type: 'string' },
      folder: { type: 'string', default: join(__dirname, '../.local/data') },
      fresh: { type: 'boolean', default: false },
      demo: { type: 'boolean', default: false },
    },
  });
  const { demo, fresh, host } = values;
  // The photos of the demo data need a folder in any case.
  const passingFolder = fresh && demo ? mkdtempSync(join(tmpdir(), 'brivola-')) : undefined;
  const folder = fresh ? passingFolder : values.folder;
  const backend = await startBackend({ port: Number(values.port), host, folder, demo });
  await startJobs(backend);
  answerSql(backend);
  const { url, anonKey, serviceRoleKey } = backend;
  console.log(JSON.stringify({ url, anonKey, serviceRoleKey, inbox: `${url}/inbox` }));
  const stop = async () => {
    await backend.close();
    if (passingFolder) rmSync(passingFolder, { recursive: true });
    process.exit();
  };
  process.once('SIGTERM', stop);
  process.once('SIGINT', stop);
}

main().catch((error: NodeJS.ErrnoException) => {
  const isTaken = error.code === 'EADDRINUSE';
  console.error(isTaken ? 'This port is taken. Choose another one with --port.' : error.message);
  console.error(HELP);
  process.exit(1);
});
