import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { createInterface } from 'node:readline';

import { runInstall as findDeno } from 'deno/install_api.cjs';

import { PUBLISHABLE_KEY, SECRET_KEY, type Backend } from '../http';

const projectFolder = join(__dirname, '../..');

const runners = new WeakMap<Backend, Promise<number>>();

/** Starts Deno with the environment of a hosted function; gives the port it answers on. */
function startRunner(backend: Backend): Promise<number> {
  return new Promise((resolve, reject) => {
    const runner = spawn(
      // The package's own command is a wrapper that would outlive a kill.
      findDeno(),
      [
        'run',
        '--no-config',
        '--no-lock',
        '--no-remote',
        '--no-npm',
        // Else a request counts as aborted once it is answered.
        '--unstable-no-legacy-abort',
        '--allow-env',
        '--allow-net',
        `--allow-read=${join(projectFolder, 'supabase/functions')}`,
        join(__dirname, 'main.mjs'),
      ],
      {
        stdio: ['pipe', 'pipe', 'inherit'],
        env: {
          ...process.env,
          DENO_NO_UPDATE_CHECK: '1',
          SUPABASE_URL: backend.url,
          SUPABASE_PUBLISHABLE_KEYS: JSON.stringify({ default: PUBLISHABLE_KEY }),
          SUPABASE_SECRET_KEYS: JSON.stringify({ default: SECRET_KEY }),
          SUPABASE_ANON_KEY: backend.anonKey,
          SUPABASE_SERVICE_ROLE_KEY: backend.serviceRoleKey,
        },
      },
    );
    const stop = () => void runner.kill();
    process.once('exit', stop);
    backend.onClose(stop);
    createInterface(runner.stdout).on('line', (line) => {
      const port = line.match(/^listening (\d+)$/)?.[1];
      if (port) resolve(Number(port));
      else console.log(line);
    });
    runner.once('error', reject);
    runner.once('exit', (code) => {
      process.off('exit', stop);
      runners.delete(backend);
      reject(new Error(`The server functions ended with code ${code}`));
    });
  });
}

/** Passes a call on to the server functions, which start with the first one. */
export async function handleFunctions(request: Request, backend: Backend): Promise<Response> {
  const runner = runners.get(backend) ?? startRunner(backend);
  runners.set(backend, runner);
  const port = await runner;
  const name = new URL(request.url).pathname.replace('/functions/v1/', '');
  const headers = new Headers(request.headers);
  for (const hop of ['host', 'connection', 'content-length', 'transfer-encoding']) {
    headers.delete(hop);
  }
  const answer = await fetch(`http://127.0.0.1:${port}/${name}`, {
    method: request.method,
    headers,
    body: request.body && (await request.arrayBuffer()),
    signal: request.signal,
  });
  const answerHeaders = new Headers(answer.headers);
  // fetch has already unpacked the body.
  for (const name of ['content-encoding', 'content-length', 'transfer-encoding']) {
    answerHeaders.delete(name);
  }
  // Piped on: Node cancels a body that nobody reads yet when it collects the answer that it came with.
  const body = answer.body?.pipeThrough(new TransformStream()) ?? null;
  return new Response(body, { status: answer.status, headers: answerHeaders });
}
