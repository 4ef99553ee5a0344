// The embedded database is newer than the hosted one, and a function's body is only checked when it
// runs: so every test of the rules runs once more on an ordinary Postgres.
import { readdirSync } from 'node:fs';
import { createRequire } from 'node:module';
import { describe } from 'node:test';

import { preferOrdinaryPostgres } from './market';

const OWN_DATABASE = ['deploy.test.ts', 'ordinary-postgres.test.ts', 'races.test.ts'];

preferOrdinaryPostgres();
for (const file of readdirSync(__dirname)) {
  if (!file.endsWith('.test.ts') || OWN_DATABASE.includes(file)) continue;
  describe(`${file} on an ordinary Postgres`, () => void createRequire(__filename)(`./${file}`));
}
