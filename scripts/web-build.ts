import { spawn } from 'node:child_process';

import { buildOnce, sourcesIn } from '../local-backend/build-once';

import { localSettings } from './local-settings';
import { EXPO } from './processes';

/** Addresses that stand in the build; whoever serves it puts the real ones in their place. */
export const BUILD_ADDRESSES = {
  backend: 'http://backend.brivola.invalid',
  web: 'http://web.brivola.invalid',
};

export type BuildOptions = {
  /** Adds the gallery, which no shipped build has. */
  withWorkbench?: boolean;
};

const SOURCE_FOLDERS = ['src', 'assets', 'public', 'patches'];
const SOURCE_FILES = [
  'app.config.ts',
  'babel.config.js',
  'metro.config.js',
  'package-lock.json',
  'scripts/local-settings.ts',
];

/** The folder of the production web build; builds it only when its sources have changed. */
export const webBuild = (options: BuildOptions = {}) =>
  buildOnce(
    options.withWorkbench ? 'workbench' : 'web',
    [...SOURCE_FILES, ...SOURCE_FOLDERS.flatMap(sourcesIn)],
    (folder) => exportApp('web', folder, options),
  );

/** A production build for one platform; phones get real Hermes bytecode. */
export function exportApp(
  platform: 'web' | 'android' | 'ios',
  folder: string,
  { withWorkbench }: BuildOptions = {},
): Promise<void> {
  return new Promise((resolve, reject) => {
    const child = spawn(
      process.execPath,
      [EXPO, 'export', '-p', platform, '--output-dir', folder],
      {
        env: {
          ...process.env,
          ...localSettings(BUILD_ADDRESSES),
          BRIVOLA_WITH_WORKBENCH: withWorkbench ? '1' : '',
          CI: '1',
          EXPO_OFFLINE: '1',
          EXPO_NO_TELEMETRY: '1',
        },
        stdio: ['ignore', 'pipe', 'pipe'],
      },
    );
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    child.on('exit', (code) =>
      code === 0 ? resolve() : reject(new Error(`The ${platform} build failed:\n${output}`)),
    );
  });
}
