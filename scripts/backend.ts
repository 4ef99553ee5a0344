import { spawn, type ChildProcess } from 'node:child_process';
import { createInterface } from 'node:readline';

export type BackendInfo = { url: string; anonKey: string; serviceRoleKey: string; inbox: string };

/** Starts a local backend in a process of its own and waits until it answers. */
export async function startBackend(...options: string[]) {
  const child = spawn(
    process.execPath,
    ['--import', 'tsx', 'local-backend/server.ts', ...options],
    { stdio: ['ignore', 'pipe', 'inherit'] },
  );
  return { info: await firstJsonLine<BackendInfo>(child), stop: () => stop(child), child };
}

async function firstJsonLine<T>(child: ChildProcess): Promise<T> {
  return new Promise((resolve, reject) => {
    createInterface({ input: child.stdout! }).on('line', (line) => {
      if (line.startsWith('{')) resolve(JSON.parse(line) as T);
    });
    child.once('exit', (code) =>
      reject(new Error(`The backend ended (${code}) before it was ready`)),
    );
  });
}

export async function stop(child: ChildProcess) {
  if (child.exitCode !== null || child.signalCode !== null) return;
  const ended = new Promise((resolve) => child.once('exit', resolve));
  child.kill('SIGTERM');
  const timer = setTimeout(() => child.kill('SIGKILL'), 5000);
  await ended;
  clearTimeout(timer);
}
