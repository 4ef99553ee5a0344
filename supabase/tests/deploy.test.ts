// The real CLI sends supabase/ to a server that gives `postgres` only the rights of a hosted project.
import assert from 'node:assert/strict';
import { execFile } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, readdirSync, readFileSync } from 'node:fs';
import { createServer, type AddressInfo } from 'node:net';
import { join } from 'node:path';
import { after, before, test } from 'node:test';
import { promisify } from 'node:util';
import { Client } from 'pg';

import { SUPABASE } from '../../scripts/processes';
import { HOSTED_SERVICES, SCHEDULER } from './hosted-services';
import { postgresPrograms, programsWithScheduler } from './postgres-programs';
import { startPostgres } from './postgres-server';

const project = join(__dirname, '..');
const platform = (name: string) =>
  readFileSync(join(project, '../local-backend/sql', name), 'utf8');

const emptyProject = (scheduler: string) => `
  create role postgres login nosuperuser createrole bypassrls;
  alter database postgres owner to postgres;
  ${['01_roles.sql', '02_auth.sql', '05_storage.sql'].map(platform).join('')}
  ${HOSTED_SERVICES}
  ${scheduler}

  create role supabase_auth_admin login;
  alter schema auth owner to supabase_auth_admin;
  ${['users', 'identities', 'audit_log_entries']
    .map((table) => `alter table auth.${table} owner to supabase_auth_admin;`)
    .join('\n')}

  grant anon, authenticated, service_role to postgres;
  alter schema extensions owner to postgres;
  alter publication supabase_realtime owner to postgres;
  alter default privileges for role postgres in schema public grant all on tables to anon, authenticated, service_role;
  alter default privileges for role postgres in schema public grant all on functions to anon, authenticated, service_role;
  grant usage on schema auth, storage, cron, net, vault to postgres;
  grant all on all tables in schema auth to postgres;
  grant select on storage.objects, vault.decrypted_secrets, net._http_response to postgres;
  grant select, insert, update on storage.buckets, net.requests to postgres;`;

let server: ReturnType<typeof startPostgres>;
let port: number;

async function freePort() {
  const probe = createServer().listen(0, '127.0.0.1');
  await once(probe, 'listening');
  const { port } = probe.address() as AddressInfo;
  await once(probe.close(), 'close');
  return port;
}

async function sql(user: string, text: string) {
  const client = new Client({ host: '127.0.0.1', port, user, database: 'postgres' });
  await client.connect();
  return (await client.query(text).finally(() => client.end())).rows;
}

async function cli(...words: string[]) {
  const address = `postgresql://postgres@127.0.0.1:${port}/postgres?sslmode=disable`;
  const { stdout } = await promisify(execFile)(
    process.execPath,
    [SUPABASE, ...words, '--db-url', address],
    { cwd: server.folder, env: { ...process.env, HOME: server.folder, DO_NOT_TRACK: '1' } },
  );
  return stdout;
}

before(async () => {
  const programs = programsWithScheduler();
  if (!programs)
    console.log('Note: no recent pg_cron was found, so a stand-in took the scheduled jobs.');
  port = await freePort();
  server = startPostgres(programs ?? postgresPrograms(), {
    superuser: 'supabase_admin',
    settings: [
      'listen_addresses=127.0.0.1',
      `port=${port}`,
      ...(programs ? ['shared_preload_libraries=pg_cron', 'cron.launch_active_jobs=off'] : []),
    ],
  });
  const scheduler = programs ? 'create extension pg_cron with schema pg_catalog;' : SCHEDULER;
  await sql('supabase_admin', emptyProject(scheduler));
  for (const name of ['config.toml', 'migrations', 'seed.sql', 'templates']) {
    cpSync(join(project, name), join(server.folder, 'supabase', name), { recursive: true });
  }
  await cli('db', 'push', '--include-seed', '--yes');
});
after(() => server?.stop());

test('every migration and the seed pass', async () => {
  const [found] = await sql(
    'postgres',
    `select (select count(*)::int from supabase_migrations.schema_migrations) as migrations,
       exists (select from public.cities) as seeded`,
  );
  const migrations = readdirSync(join(project, 'migrations')).length;
  assert.deepEqual(found, { migrations, seeded: true });
});

test('what follows from an account may follow, with the rights of the auth service', async () => {
  const act = (text: string) => sql('supabase_auth_admin', text);
  await act(`insert into auth.users (email) values ('ana@example.com')`);
  await act('update auth.users set confirmation_sent_at = now()');
  await act('update auth.users set email_confirmed_at = now()');
  await act(`update auth.users set phone_change = '525512345678'`);
  await act(`update auth.users set encrypted_password = 'hash'`);
  await act(`insert into auth.identities (user_id, provider, provider_id, identity_data)
    select id, 'google', '1', '{"name": "Ana"}' from auth.users`);
  const names = () => sql('postgres', 'select display_name from public.profiles');
  assert.deepEqual(await names(), [{ display_name: 'Ana' }]);
  await act('delete from auth.users');
  assert.deepEqual(await names(), []);
});

test('every scheduled job may do its work', async () => {
  const jobs = await sql('postgres', 'select command from cron.job');
  assert.ok(jobs.length > 0);
  for (const { command } of jobs) await sql('postgres', command);
});

test('the advisors find no error', () =>
  assert.doesNotReject(cli('db', 'advisors', '--level', 'error', '--fail-on', 'error')));

test('a function has a search path, unless a measurement beside it speaks against one', async () => {
  const without = await sql(
    'postgres',
    `select proname as name, prosqlbody is not null as "isBound", prorettype::regtype::text as type from pg_proc
     where pronamespace::regnamespace::text in ('public', 'private')
       and coalesce(proconfig::text, '') not like '%search_path%'`,
  );
  const sources = readdirSync(join(project, 'migrations'))
    .map((name) => readFileSync(join(project, 'migrations', name), 'utf8'))
    .join('\n');
  const excused = sources.match(/(?<=-- No search_path: .+ ms.*\ncreate function private\.)\w+/g);
  assert.deepEqual(without.map(({ name }) => name).sort(), excused?.sort());
  assert.deepEqual(
    without.filter(({ isBound, type }) => !isBound && type !== 'listings'),
    [],
    'only a body that is bound when it is created is safe without one, or one that must outlive a new column',
  );
});
