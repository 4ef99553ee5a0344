import assert from 'node:assert/strict';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, before, test } from 'node:test';

import { JOBS } from '../../local-backend/jobs';
import { PUBLISHED_TABLES } from '../../local-backend/realtime/changes';
import { HOSTED_SERVICES } from './hosted-services';
import { openMarket, type Market } from './market';

const SCHEDULER = `
  create schema cron;
  create table cron.job (name text, schedule text, command text);
  create table cron.job_run_details (start_time timestamptz);
  create function cron.schedule(text, text, text) returns void language sql
    as 'insert into cron.job values ($1, $2, $3)';`;

const project = join(__dirname, '..');

let market: Market;
before(async () => {
  market = await openMarket();
  await market.db.exec(SCHEDULER + HOSTED_SERVICES);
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
    ({ url, headers }) => `${url} ${headers.apikey}`,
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
    commands.filter((command) => !/function|cron\./.test(command)),
    JOBS.map(({ name }) => `select private.${name}()`),
  );
  assert.deepEqual(await requests(), [
    'https://project/functions/v1/send-push key',
    'https://project/functions/v1/check-uploads key',
    'https://project/functions/v1/sweep-media key',
  ]);
});

test('new pushes ask for their sender once, however many one call makes', async () => {
  await market.person('Mona', { moderates: true });
  await market.person('Nico', { moderates: true });
  const [ana, beto] = [await market.person('Ana'), await market.person('Beto')];
  const report = { reporter_id: ana.id, target_type: 'user', target_id: beto.id, reason: 'spam' };
  await ana.insert('reports', report);
  assert.deepEqual(await requests(), ['https://project/functions/v1/send-push key']);
});

test('a refused call and an empty vault each fail a scheduled job', async () => {
  const check = () => market.sql('select private.check_function_calls()');
  await market.sql(`insert into net._http_response (status_code, created)
    values (200, now()), (500, now() - interval '1 hour')`);
  await check();
  await market.sql('insert into net._http_response (status_code) values (401)');
  await assert.rejects(check(), /failed: 401$/);

  await market.sql('delete from vault.decrypted_secrets');
  await assert.rejects(market.sql(`select private.call_function('send-push')`), /secret_key/);
  const [ana, beto] = [await market.person('Cleo'), await market.person('Dani')];
  const report = { reporter_id: ana.id, target_type: 'user', target_id: beto.id, reason: 'spam' };
  await assert.doesNotReject(ana.insert('reports', report), 'what makes a push goes on without it');
});

test('every server function is deployed with its own check of the caller', () => {
  const config = readFileSync(join(project, 'config.toml'), 'utf8');
  const listed = [...config.matchAll(/^\[functions\.(.+)\]\nverify_jwt = false$/gm)];
  assert.deepEqual(
    listed.map(([, name]) => name).sort(),
    readdirSync(join(project, 'functions'))
      .filter((name) => !/^[._]/.test(name))
      .sort(),
  );
});
