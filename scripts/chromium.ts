import { execFileSync } from 'node:child_process';
import fs from 'node:fs';
import path from 'node:path';

import { chromium } from '@playwright/test';

import { installDebianPackage } from './debian-packages';

/** Chromium from `CHROMIUM_PATH`, or as installed; else from Debian's packages as root, or Playwright's own. */
export const chromiumPath = () =>
  process.env.CHROMIUM_PATH ?? findInstalled() ?? installFromDebian() ?? playwrightsOwn();

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const MAC_PROGRAMS = ['Google Chrome', 'Chromium'].map(
  (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
);

function findInstalled() {
  const folders = (process.env.PATH ?? '').split(path.delimiter);
  return folders
    .flatMap((folder) => NAMES.map((name) => path.join(folder, name)))
    .concat(MAC_PROGRAMS)
    .find((file) => fs.existsSync(file));
}

function installFromDebian() {
  installDebianPackage('chromium');
  return findInstalled();
}

function playwrightsOwn() {
  const program = chromium.executablePath();
  if (fs.existsSync(program)) return program;
  console.error('Fetching Chromium…');
  const cli = path.join(path.dirname(require.resolve('playwright/package.json')), 'cli.js');
  try {
    execFileSync(process.execPath, [cli, 'install', '--no-shell', 'chromium'], {
      stdio: ['ignore', 2, 2],
    });
  } catch {
    throw new Error(
      'Chromium could not be fetched: install it, or set CHROMIUM_PATH to its program.',
    );
  }
  return program;
}

export const CHROMIUM_OPTIONS = [
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--disable-quic',
];
