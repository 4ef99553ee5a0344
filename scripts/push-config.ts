import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import { parseEnv } from 'node:util';

import { fail, SUPABASE } from './processes';

// Sends supabase/config.toml to the linked project. Left to itself, the CLI would send the text
// "env(…)" for a value that it lacks, and succeed.
const read = (file: string) => (fs.existsSync(file) ? parseEnv(fs.readFileSync(file, 'utf8')) : {});
const env: NodeJS.ProcessEnv = { ...read('.env'), ...read('supabase/.env'), ...process.env };

const needed = fs.readFileSync('supabase/config.toml', 'utf8').match(/(?<="env\()\w+/g) ?? [];
const missing = needed.filter((name) => !env[name]);
if (missing.length > 0) {
  fail(new Error(`Nothing was sent: .env and supabase/.env lack ${missing.join(', ')}.`));
}

const command = [SUPABASE, 'config', 'push', ...process.argv.slice(2)];
process.exit(spawnSync(process.execPath, command, { env, stdio: 'inherit' }).status ?? 1);
