import { createHash } from 'node:crypto';
import { mkdirSync, realpathSync, rmSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/**
 * Keeps a second backend out of a data folder: two at once would destroy the database. The lock is
 * a socket, which the system gives back however the process ends.
 */
export async function lockFolder(folder: string): Promise<Server> {
  mkdirSync(folder, { recursive: true });
  const hash = createHash('sha256').update(realpathSync(folder)).digest('hex').slice(0, 16);
  const path =
    process.platform === 'win32'
      ? `\\\\.\\pipe\\brivola-${hash}`
      : join(tmpdir(), `brivola-${hash}.sock`);
  if (await answers(path)) {
    throw new Error(`Another local backend is using the data folder ${folder}.`);
  }
  rmSync(path, { force: true });
  const lock = createServer((socket) => socket.end());
  await new Promise<void>((resolve, reject) => lock.once('error', reject).listen(path, resolve));
  return lock;
}

const answers = (path: string) =>
  new Promise<boolean>((resolve) => {
    const socket = connect(path, () => {
      socket.destroy();
      resolve(true);
    });
    socket.once('error', () => resolve(false));
  });
