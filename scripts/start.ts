import { spawn } from 'node:child_process';
import fs from 'node:fs';
import net from 'node:net';
import os from 'node:os';

import { DEMO_USERS } from '../local-backend/demo/users';

import { startBackend, stop } from './backend';

const WEB_PORT = 8081;
const BACKEND_PORT = 54321;

function isFree(port: number) {
  return new Promise<boolean>((resolve) => {
    const probe = net.createServer();
    probe.once('error', () => resolve(false));
    probe.listen(port, () => probe.close(() => resolve(true)));
  });
}

/** A phone reaches this machine by its address in the local network. */
function networkHost() {
  const addresses = Object.values(os.networkInterfaces()).flat();
  return addresses.find((a) => a && a.family === 'IPv4' && !a.internal)?.address ?? 'localhost';
}

async function start() {
  for (const port of [WEB_PORT, BACKEND_PORT]) {
    if (!(await isFree(port))) {
      throw new Error(`Port ${port} is taken. End the program that uses it and start again.`);
    }
  }
  const { bavail, bsize } = fs.statfsSync('.');
  if (bavail * bsize < 200e6) throw new Error('The disk is full: Brivola needs 200 MB to start.');

  const backend = await startBackend(
    '--port',
    String(BACKEND_PORT),
    '--host',
    networkHost(),
    '--folder',
    '.local/data',
    '--demo',
  );
  console.log(
    [
      '',
      `  Brivola          http://localhost:${WEB_PORT}`,
      `  Codes and mails  ${backend.info.inbox}`,
      ...DEMO_USERS.slice(0, 2).map(
        ({ role, email, password }) => `  Log in as ${role.padEnd(6)} ${email}  ${password}`,
      ),
      '  On a phone, scan the code below with the development build. Ctrl-C ends everything.',
      '',
    ].join('\n'),
  );

  const app = spawn('npx', ['expo', 'start', '--port', String(WEB_PORT)], {
    stdio: 'inherit',
    env: {
      ...process.env,
      EXPO_PUBLIC_BACKEND_URL: backend.info.url,
      EXPO_PUBLIC_MEDIA_URL: `${backend.info.url}/media`,
      EXPO_NO_TELEMETRY: '1',
    },
  });
  const end = async () => {
    await Promise.all([stop(app), backend.stop()]);
    process.exit(0);
  };
  process.on('SIGINT', end);
  process.on('SIGTERM', end);
  app.on('exit', end);
  backend.child.on('exit', end);
}

start().catch((error: Error) => {
  console.error(error.message);
  process.exit(1);
});
