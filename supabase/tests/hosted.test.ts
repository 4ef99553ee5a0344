import assert from 'node:assert/strict';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, before, test } from 'node:test';

import { JOBS } from '../../local-backend/jobs';
import { PUBLISHED_TABLES } from '../../local-backend/realtime/changes';
import { openMarket, type Market } from './market';

/** As much of the hosted project's scheduler, vault, requests and buckets as its migrations touch. */
const STAND_INS = `
  create schema cron;
  create table cron.job (name text, schedule text, command text);
  create table cron.job_run_details (start_time timestamptz);
  create function cron.schedule(text, text, text) returns void language sql
    as 'insert into cron.job values ($1, $2, $3)';
  create schema vault;
  create table vault.decrypted_secrets (name text, decrypted_secret text);
  insert into vault.decrypted_secrets values ('project_url', 'https://project/'), ('service_role_key', 'key');
  create schema net;
  create table net.requests (url text, headers jsonb);
  create function net.http_post(url text, headers jsonb) returns void language sql
    as 'insert into net.requests values ($1, $2)';
  create table storage.buckets (
    id text primary key, name text, public boolean, file_size_limit bigint, allowed_mime_types text[]);`;

const project = join(__dirname, '..');

let market: Market;
before(async () => {
  market = await openMarket();
  await market.db.exec(STAND_INS);
  const files = readdirSync(join(project, 'migrations')).filter((name) =>
    name.includes('_hosted_'),
  );
  for (const file of files) {
    const sql = readFileSync(join(project, 'migrations', file), 'utf8');
    await market.db.exec(sql.replace(/^create extension .*/gm, ''));
  }
});
after(() => market.close());

const requests = async () =>
  (await market.sql('delete from net.requests returning url, headers')).map(
    ({ url, headers }) => `${url} ${headers.Authorization}`,
  );

test('the hosted project and the local backend publish the same tables', async () => {
  const tables = await market.sql('select tablename from pg_publication_tables');
  assert.deepEqual(tables.map((row) => row.tablename).sort(), Object.keys(PUBLISHED_TABLES).sort());
});

test('chat images are not public', async () => {
  const open = await market.sql('select id from storage.buckets where public');
  assert.deepEqual(open, [{ id: 'listing-photos' }]);
});

test('every scheduled job runs, and the local backend has those of the database', async () => {
  const commands = (await market.sql('select command from cron.job')).map((job) => job.command);
  for (const command of commands) await market.sql(command);
  assert.deepEqual(
    commands.filter((command) => !/call_function|cron\./.test(command)),
    JOBS.map(({ name }) => `select private.${name}()`),
  );
  assert.deepEqual(await requests(), [
    'https://project/functions/v1/send-push Bearer key',
    'https://project/functions/v1/sweep-media Bearer key',
  ]);
});

test('new pushes ask for their sender once, however many one call makes', async () => {
  await market.person('Mona', { moderates: true });
  await market.person('Nico', { moderates: true });
  const [ana, beto] = [await market.person('Ana'), await market.person('Beto')];
  const report = { reporter_id: ana.id, target_type: 'user', target_id: beto.id, reason: 'spam' };
  await ana.insert('reports', report);
  assert.deepEqual(await requests(), ['https://project/functions/v1/send-push Bearer key']);
});

test('every server function is deployed with its own check of the caller', () => {
  const config = readFileSync(join(project, 'config.toml'), 'utf8');
  const listed = [...config.matchAll(/^\[functions\.(.+)\]\nverify_jwt = false$/gm)];
  assert.deepEqual(
    listed.map(([, name]) => name).sort(),
    readdirSync(join(project, 'functions'))
      .filter((name) => !name.startsWith('_'))
      .sort(),
  );
});
