import { spawn, type ChildProcess } from 'node:child_process';
import { createInterface } from 'node:readline';

import { stop } from './processes';

export type BackendInfo = { url: string; anonKey: string; serviceRoleKey: string; inbox: string };

/** Starts a local backend in a process of its own and waits until it answers. */
export async function startBackend(options: string[], settings: Record<string, string> = {}) {
  const child = spawn(
    process.execPath,
    ['--import', 'tsx', 'local-backend/server.ts', ...options],
    { stdio: ['ignore', 'pipe', 'inherit', 'ipc'], env: { ...process.env, ...settings } },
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
