import { createHash } from 'node:crypto';
import { rmSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/**
 * Holds a name until it is closed; null when another process has it. The lock is a socket, which
 * the system gives back however the process ends.
 */
export async function tryLock(name: string): Promise<Server | null> {
  const hash = createHash('sha256').update(name).digest('hex').slice(0, 16);
  const path =
    process.platform === 'win32'
      ? `\\\\.\\pipe\\brivola-${hash}`
      : join(tmpdir(), `brivola-${hash}.sock`);
  if (await answers(path)) return null;
  rmSync(path, { force: true });
  const lock = createServer((socket) => socket.end());
  return new Promise((resolve, reject) => {
    lock.once('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(null) : reject(error),
    );
    lock.listen(path, () => resolve(lock));
  });
}

const answers = (path: string) =>
  new Promise<boolean>((resolve) => {
    const socket = connect(path, () => {
      socket.destroy();
      resolve(true);
    });
    socket.once('error', () => resolve(false));
  });
