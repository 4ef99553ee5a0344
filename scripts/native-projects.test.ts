import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { after, before, test } from 'node:test';

import { EXPO } from './processes';

const project = fs.mkdtempSync(path.join(os.tmpdir(), 'brivola-native-'));
const read = (...names: string[]) => fs.readFileSync(path.join(project, ...names), 'utf8');

before(() => {
  for (const name of ['app.config.ts', 'package.json', 'tsconfig.json', 'assets']) {
    fs.cpSync(name, path.join(project, name), { recursive: true });
  }
  fs.symlinkSync(path.resolve('node_modules'), path.join(project, 'node_modules'));
  execFileSync(process.execPath, [EXPO, 'prebuild', '--no-install'], {
    cwd: project,
    env: {
      ...process.env,
      CI: '1',
      EXPO_OFFLINE: '1',
      EXPO_NO_TELEMETRY: '1',
      EXPO_PUBLIC_GOOGLE_IOS_CLIENT_ID: '12-ab.apps.googleusercontent.com',
    },
    stdio: 'pipe',
  });
});

after(() => fs.rmSync(project, { recursive: true, force: true }));

test('Android opens the links of the app and asks for no more than it uses', () => {
  const manifest = read('android', 'app', 'src', 'main', 'AndroidManifest.xml');
  assert.match(manifest, /android:scheme="brivola"/);
  assert.match(manifest, /autoVerify="true"[^]*android:scheme="https" android:host="brivola\.mx"/);
  const permissions = [...manifest.matchAll(/uses-permission android:name="[\w.]+\.(\w+)"([^>]*)/g)]
    .filter(([, , rest]) => !rest!.includes('remove'))
    .map(([, name]) => name);
  for (const name of [
    'RECORD_AUDIO',
    'READ_MEDIA_VIDEO',
    'READ_MEDIA_AUDIO',
    'ACCESS_BACKGROUND_LOCATION',
  ]) {
    assert.ok(!permissions.includes(name), name);
  }
});

test('iOS explains each permission in both languages and knows the web links', () => {
  const info = read('ios', 'Brivola', 'Info.plist');
  assert.doesNotMatch(info, /<string>Allow \$\(PRODUCT_NAME\)/);
  for (const language of ['es', 'en']) {
    const texts = read('ios', 'Brivola', 'Supporting', `${language}.lproj`, 'InfoPlist.strings');
    for (const permission of ['Camera', 'PhotoLibrary', 'PhotoLibraryAdd', 'LocationWhenInUse']) {
      assert.match(texts, new RegExp(`NS${permission}UsageDescription = "[^"]+";`));
    }
  }
  assert.match(info, /<string>com\.googleusercontent\.apps\.12-ab</);
  assert.match(read('ios', 'Brivola', 'Brivola.entitlements'), /applinks:brivola\.mx/);
});
