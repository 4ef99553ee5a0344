import assert from 'node:assert/strict';
import { spawn, type ChildProcess } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { after, test } from 'node:test';

import type { Backend } from './http';
import { openApp } from './test-app';

const folder = mkdtempSync(join(tmpdir(), 'brivola-'));
const children: ChildProcess[] = [];

after(() => {
  for (const child of children) child.kill('SIGKILL');
  rmSync(folder, { recursive: true });
});

/** Starts a backend and gives its first line, or what it complained about. */
async function start(...options: string[]) {
  const command = ['--import', 'tsx', join(__dirname, 'server.ts'), ...options];
  const child = spawn(process.execPath, command, { stdio: ['ignore', 'pipe', 'pipe'] });
  children.push(child);
  const ended = new Promise<number | null>((resolve) => child.once('exit', resolve));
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

/** The id of a new account, or null when the backend is gone. */
async function createAccount({ url, serviceRoleKey }: Backend): Promise<string | null> {
  const request = {
    method: 'POST',
    headers: { authorization: `Bearer ${serviceRoleKey}` },
    body: JSON.stringify({ email: `${randomUUID()}@example.com`, email_confirm: true }),
  };
  const answer = await fetch(`${url}/auth/v1/admin/users`, request).catch(() => null);
  if (!answer) return null;
  assert.equal(answer.status, 200);
  return ((await answer.json()) as { id: string }).id;
}

test('a killed process loses no answered write', async () => {
  const created: string[] = [];
  for (let round = 0; round < 3; round++) {
    const { child, ended, backend } = await startRunning('--folder', folder);
    setTimeout(() => child.kill('SIGKILL'), 300 + 150 * round);
    for (let id; (id = await createAccount(backend)) !== null;) created.push(id);
    await ended;
  }
  const { backend, child, ended, complaint } = await startRunning('--folder', folder);
  const kept = await openApp(backend).from('profiles').select('id').in('id', created);
  assert(created.length > 3);
  assert.equal(kept.data?.length, created.length);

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
