import fs from 'node:fs';
import path from 'node:path';

import { fail } from './processes';
import { exportApp, webBuild } from './web-build';

/** `tsx scripts/build.ts web|android|ios`: proves that the production build works. */
async function build(platform: string | undefined) {
  if (platform === 'web') return void (await webBuild());
  if (platform !== 'android' && platform !== 'ios') throw new Error('Name web, android or ios.');
  const folder = path.join('.local', platform);
  await exportApp(platform, folder);
  const files = fs.readdirSync(folder, { recursive: true }) as string[];
  if (!files.some((file) => file.endsWith('.hbc'))) throw new Error('No Hermes bytecode came out.');
}

build(process.argv[2]).catch(fail);
