import assert from 'node:assert/strict';
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import net, { type AddressInfo } from 'node:net';
import { createInterface } from 'node:readline';
import { test } from 'node:test';

const run = (...command: string[]) => [process.execPath, ['scripts/run.cjs', ...command]] as const;

test('a taken port ends the start with one sentence', async () => {
  const other = net.createServer().listen(0);
  await once(other, 'listening');
  const { port } = other.address() as AddressInfo;
  const { status, stderr } = spawnSync(...run('start', '--port', String(port)), {
    encoding: 'utf8',
  });
  other.close();
  assert.equal(status, 1);
  assert.match(stderr, new RegExp(`^Port ${port} is taken[^\n]*\n$`));
});

test('a preview serves the app on its own backend and leaves nothing behind', async (t) => {
  const preview = spawn(...run('preview'));
  t.after(() => preview.kill());
  const ended = once(preview, 'exit');
  const { value: line } = await createInterface(preview.stdout)[Symbol.asyncIterator]().next();
  const { app, backend, users } = JSON.parse(line);
  assert.deepEqual(
    users.map(({ role }: { role: string }) => role),
    ['buyer', 'seller', 'moderator'],
  );

  const page = await (await fetch(`${app}/listing/%00`)).text();
  const scripts = await Promise.all(
    [...page.matchAll(/<script src="([^"]+)"/g)].map(async ([, path]) =>
      (await fetch(app + path)).text(),
    ),
  );
  assert.ok(scripts.some((script) => script.includes(backend.url)));
  assert.ok(!scripts.some((script) => script.includes('(workbench)')));

  preview.kill('SIGTERM');
  await ended;
  await assert.rejects(fetch(app));
  await assert.rejects(fetch(backend.inbox));
});
