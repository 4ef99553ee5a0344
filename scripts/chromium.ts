import { execFileSync } from 'node:child_process';
import fs from 'node:fs';

/** Chromium from `CHROMIUM_PATH`, from the PATH, or as root on Debian from the system's packages. */
export function chromiumPath(): string {
  const known = process.env.CHROMIUM_PATH ?? onPath();
  if (known) return known;
  if (process.getuid?.() === 0 && fs.existsSync('/usr/bin/apt-get')) {
    console.error('Installing Chromium…');
    execFileSync('apt-get', ['update', '-q'], { stdio: ['ignore', 'ignore', 'inherit'] });
    execFileSync('apt-get', ['install', '-y', '-q', 'chromium'], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
    const installed = onPath();
    if (installed) return installed;
  }
  throw new Error('Journeys need Chromium: install it, or set CHROMIUM_PATH to its program.');
}

function onPath() {
  const folders = (process.env.PATH ?? '').split(':');
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
  return folders
    .flatMap((folder) => names.map((name) => `${folder}/${name}`))
    .find((file) => fs.existsSync(file));
}

export const CHROMIUM_OPTIONS = [
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--disable-quic',
];
