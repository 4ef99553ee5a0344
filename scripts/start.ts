import { spawn } from 'node:child_process';
import fs from 'node:fs';
import net from 'node:net';
import os from 'node:os';
import { setTimeout } from 'node:timers/promises';
import { parseArgs } from 'node:util';

import QRCode from 'qrcode';

import { DEMO_USERS } from '../local-backend/demo/users';

import { startBackend, type BackendInfo } from './backend';
import { localSettings } from './local-settings';
import { EXPO, fail, stop } from './processes';

const PRIVATE_NETWORK = /^(10\.|192\.168\.|172\.(1[6-9]|2\d|3[01])\.)/;

function isFree(port: string) {
  return new Promise<boolean>((resolve) => {
    const probe = net.createServer();
    probe.once('error', () => resolve(false));
    probe.listen(Number(port), () => probe.close(() => resolve(true)));
  });
}

/** A phone reaches this machine in the local network. The keys are no secret: never further. */
function networkHost() {
  const addresses = Object.values(os.networkInterfaces()).flat();
  return addresses.find((a) => a && PRIVATE_NETWORK.test(a.address))?.address ?? '127.0.0.1';
}

async function untilItAnswers(address: string) {
  while (!(await fetch(address).catch(() => null))?.ok) await setTimeout(300);
}

async function printAddresses(app: string, server: string, backend: BackendInfo) {
  // In a terminal the development server has shown the code itself.
  if (!process.stdout.isTTY) {
    const link = `exp+brivola://expo-development-client/?url=${encodeURIComponent(server)}`;
    console.log(await QRCode.toString(link, { type: 'utf8' }));
  }
  console.log(
    [
      '',
      `  Brivola           ${app}`,
      `  Codes and mails   ${backend.inbox}`,
      ...DEMO_USERS.slice(0, 2).map(
        ({ role, email, password }) => `  Log in as ${role.padEnd(7)} ${email}  ${password}`,
      ),
      '  On a phone, scan the code above with the development build. Ctrl-C ends everything.',
      '',
    ].join('\n'),
  );
}

async function start() {
  const { port, 'backend-port': backendPort } = parseArgs({
    options: {
      port: { type: 'string', default: '8081' },
      'backend-port': { type: 'string', default: '54321' },
    },
  }).values;
  for (const [option, wanted] of Object.entries({ port, 'backend-port': backendPort })) {
    if (await isFree(wanted)) continue;
    throw new Error(
      `Port ${wanted} is taken: end the program that uses it, or choose another with "npm start -- --${option} <number>".`,
    );
  }
  const { bavail, bsize } = fs.statfsSync('.');
  if (bavail * bsize < 500e6) throw new Error('The disk is full: Brivola needs 500 MB to start.');

  const host = networkHost();
  const app = `http://localhost:${port}`;
  const backend = await startBackend(['--port', backendPort, '--host', host, '--demo']);
  const server = spawn(process.execPath, [EXPO, 'start', '--port', port], {
    stdio: 'inherit',
    env: {
      ...process.env,
      ...localSettings({ backend: backend.info.url, web: app }),
      EXPO_NO_TELEMETRY: '1',
      EXPO_NO_DEPENDENCY_VALIDATION: '1',
    },
  });
  const end = async (code: number | null) => {
    await Promise.all([stop(server), backend.stop()]);
    process.exit(code ?? 0);
  };
  process.on('SIGINT', () => end(0));
  process.on('SIGTERM', () => end(0));
  server.on('exit', end);
  backend.child.on('exit', end);

  await untilItAnswers(`${app}/status`);
  await printAddresses(app, `http://${host}:${port}`, backend.info);
}

start().catch(fail);
