import { createHash } from 'node:crypto';
import { rmSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** Where a socket can have a name without a file, the name ends with the process. */
const NAME_PREFIXES: Partial<Record<NodeJS.Platform, string>> = {
  linux: '\0',
  win32: '\\\\.\\pipe\\',
};

/**
 * Holds a name until it is closed; null when another process has it. The lock is a socket, which
 * the system gives back however the process ends.
 */
export async function tryLock(name: string): Promise<Server | null> {
  const socketName = `brivola-${createHash('sha256').update(name).digest('hex').slice(0, 16)}`;
  const prefix = NAME_PREFIXES[process.platform];
  if (prefix) return listen(prefix + socketName);

  const file = join(tmpdir(), `${socketName}.sock`);
  const lock = await listen(file);
  if (lock || (await answers(file))) return lock;
  // Left behind by a process that was killed.
  rmSync(file, { force: true });
  return listen(file);
}

const listen = (path: string) =>
  new Promise<Server | null>((resolve, reject) => {
    const lock = createServer((socket) => socket.destroy());
    lock.once('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(null) : reject(error),
    );
    lock.listen(path, () => resolve(lock));
  });

const answers = (path: string) =>
  new Promise<boolean>((resolve) => {
    const socket = connect(path, () => {
      socket.destroy();
      resolve(true);
    });
    socket.once('error', () => resolve(false));
  });
