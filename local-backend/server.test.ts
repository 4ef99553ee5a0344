import assert from 'node:assert/strict';
import { spawn, type ChildProcess } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { after, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';

import type { Backend } from './http';
import { openApp } from './test-app';

const SERVER = ['--import', 'tsx', join(__dirname, 'server.ts')];

const folder = mkdtempSync(join(tmpdir(), 'brivola-'));
const children: ChildProcess[] = [];

after(() => {
  for (const child of children) child.kill('SIGKILL');
  rmSync(folder, { recursive: true, maxRetries: 5 });
});

/** Starts a backend and gives its first line, or what it complained about. */
async function start(...options: string[]) {
  const child = spawn(process.execPath, [...SERVER, ...options], {
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  children.push(child);
  const ended = new Promise<number | null>((resolve) => child.once('close', resolve));
  let complaint = '';
  child.stderr.on('data', (data) => (complaint += data));
  const line = await Promise.race([
    new Promise<string>((resolve) => createInterface(child.stdout).once('line', resolve)),
    ended,
  ]);
  const backend = typeof line === 'string' ? (JSON.parse(line) as Backend) : null;
  return { child, ended, backend, complaint: () => complaint };
}

async function startRunning(...options: string[]) {
  const { backend, complaint, ...process } = await start(...options);
  assert(backend, complaint());
  return { ...process, complaint, backend };
}

/** Makes an account and stores its photo; the id once both were answered, else the backend is gone. */
async function createAccount(backend: Backend): Promise<string | null> {
  const { auth, storage } = openApp(backend, backend.serviceRoleKey);
  const { user } = (await auth.admin.createUser({ email: `${randomUUID()}@example.com` })).data;
  const signed = user && (await storage.from('listing-photos').createSignedUploadUrl(user.id)).data;
  if (!signed) return null;
  const upload = { method: 'PUT', headers: { 'content-type': 'image/jpeg' }, body: user.id };
  const answer = await fetch(signed.signedUrl, upload).catch(() => null);
  return answer?.ok ? user.id : null;
}

test('a process killed at any moment loses no answered write', async () => {
  // The first kill meets the start that fills the folder.
  const starting = spawn(process.execPath, [...SERVER, '--folder', folder]);
  const killed = once(starting, 'close');
  while (readdirSync(folder).length === 0 && starting.exitCode === null) await setTimeout(10);
  starting.kill('SIGKILL');
  await killed;

  const created: string[] = [];
  for (const enough of [5, 20, 45]) {
    const { child, ended, backend } = await startRunning('--folder', folder);
    // The others are in the middle of their writes when one of them kills it.
    const write = async () => {
      for (let id; (id = await createAccount(backend)) !== null;) {
        if (created.push(id) >= enough) child.kill('SIGKILL');
      }
    };
    await Promise.all([write(), write(), write(), write()]);
    assert.ok(created.length >= enough);
    await ended;
  }
  const { backend, child, ended, complaint } = await startRunning('--folder', folder);
  const kept = await openApp(backend).from('profiles').select('id').in('id', created);
  assert.equal(kept.data?.length, created.length);
  for (const id of created)
    assert.equal(await (await fetch(`${backend.url}/media/${id}`)).text(), id);

  const second = await start('--folder', folder);
  assert.match(second.complaint(), /Another local backend is using the data folder/);
  child.kill('SIGTERM');
  assert.deepEqual([await ended, complaint()], [0, '']);
});

test('a taken port is named', async () => {
  const { backend } = await startRunning('--fresh');
  const second = await start('--fresh', '--port', new URL(backend.url).port);
  assert.match(second.complaint(), /This port is taken/);
});
