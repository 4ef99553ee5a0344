import { execFileSync, spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';

/** Addresses that stand in the build; whoever serves it puts the real ones in their place. */
export const BUILD_ADDRESSES = {
  EXPO_PUBLIC_BACKEND_URL: 'http://backend.brivola.invalid',
  EXPO_PUBLIC_MEDIA_URL: 'http://backend.brivola.invalid/media',
  EXPO_PUBLIC_WEB_ORIGIN: 'http://web.brivola.invalid',
};

function sourceHash() {
  const files = execFileSync(
    'git',
    [
      'ls-files',
      '-z',
      '-co',
      '--exclude-standard',
      'src',
      'assets',
      'public',
      'app.config.ts',
      'package-lock.json',
    ],
    { encoding: 'utf8' },
  )
    .split('\0')
    .filter((file) => file && fs.existsSync(file));
  const hash = createHash('sha256');
  for (const file of files.sort()) hash.update(file).update(fs.readFileSync(file));
  return hash.digest('hex').slice(0, 16);
}

/** The folder of the production web build; builds it only when its sources have changed. */
export async function webBuild(): Promise<string> {
  const folder = path.resolve('.local', 'web', sourceHash());
  if (fs.existsSync(path.join(folder, 'index.html'))) return folder;
  const draft = `${folder}.${process.pid}`;
  await exportApp('web', draft);
  try {
    fs.renameSync(draft, folder);
  } catch {
    // Another process finished the same build first.
    fs.rmSync(draft, { recursive: true, force: true });
  }
  for (const name of fs.readdirSync(path.dirname(folder))) {
    const old = path.join(path.dirname(folder), name);
    if (old !== folder && Date.now() - fs.statSync(old).mtimeMs > 3600e3) {
      fs.rmSync(old, { recursive: true, force: true });
    }
  }
  return folder;
}

/** A production build for one platform; phones get real Hermes bytecode. */
export function exportApp(platform: 'web' | 'android' | 'ios', folder: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const child = spawn('npx', ['expo', 'export', '-p', platform, '--output-dir', folder], {
      env: {
        ...process.env,
        ...BUILD_ADDRESSES,
        CI: '1',
        EXPO_OFFLINE: '1',
        EXPO_NO_TELEMETRY: '1',
      },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    child.on('exit', (code) =>
      code === 0 ? resolve() : reject(new Error(`The ${platform} build failed:\n${output}`)),
    );
  });
}
