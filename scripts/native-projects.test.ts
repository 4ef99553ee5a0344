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
      EXPO_PUBLIC_WEB_ORIGIN: 'https://brivola.mx',
      EXPO_PUBLIC_CRASH_REPORT_URL: '',
      EXPO_PUBLIC_GOOGLE_IOS_CLIENT_ID: '12-ab.apps.googleusercontent.com',
    },
    stdio: 'pipe',
  });
});

after(() => fs.rmSync(project, { recursive: true, force: true }));

test('Android opens the links of the app', () => {
  const manifest = read('android', 'app', 'src', 'main', 'AndroidManifest.xml');
  assert.match(manifest, /android:scheme="brivola"/);
  assert.match(manifest, /autoVerify="true"[^]*android:scheme="https" android:host="brivola\.mx"/);
});

test('Android asks for no more than it uses', () => {
  const tagsIn = (manifest: string) => [
    ...manifest.matchAll(/<uses-permission\s+android:name="[\w.]+\.(\w+)"([^>]*)/g),
  ];
  const own = tagsIn(read('android', 'app', 'src', 'main', 'AndroidManifest.xml'));
  const blocked = own.filter(([, , rest]) => rest!.includes('remove')).map(([, name]) => name);
  // The build adds what each library's manifest asks for.
  const libraries = Object.keys(JSON.parse(read('package.json')).dependencies)
    .map((name) => `node_modules/${name}/android/src/main/AndroidManifest.xml`)
    .filter((file) => fs.existsSync(file))
    .flatMap((file) => tagsIn(read(file)));
  const asked = new Set([...own, ...libraries].map(([, name]) => name));
  assert.deepEqual([...asked].filter((name) => !blocked.includes(name)).sort(), [
    'ACCESS_COARSE_LOCATION',
    'ACCESS_FINE_LOCATION',
    'ACCESS_NETWORK_STATE',
    'ACCESS_WIFI_STATE',
    'CAMERA',
    'INTERNET',
    'POST_NOTIFICATIONS',
    'READ_EXTERNAL_STORAGE',
    'RECEIVE_BOOT_COMPLETED',
    'VIBRATE',
    'WRITE_EXTERNAL_STORAGE',
  ]);
  for (const [, name, rest] of own.filter(([, name]) => name!.endsWith('_STORAGE'))) {
    assert.match(rest!, /maxSdkVersion="32"/, name);
  }
});

test('without crash reports, no build step uploads to their service', () => {
  assert.doesNotMatch(read('android', 'app', 'build.gradle'), /sentry/i);
  assert.doesNotMatch(read('ios', 'Brivola.xcodeproj', 'project.pbxproj'), /sentry/i);
});

test('iOS explains each permission in both languages and knows the web links', () => {
  const info = read('ios', 'Brivola', 'Info.plist');
  assert.doesNotMatch(info, /<string>Allow \$\(PRODUCT_NAME\)/);
  for (const language of ['es', 'en']) {
    const texts = read('ios', 'Brivola', 'Supporting', `${language}.lproj`, 'InfoPlist.strings');
    for (const permission of [
      'Camera',
      'PhotoLibrary',
      'PhotoLibraryAdd',
      'LocationWhenInUse',
      'Motion',
    ]) {
      assert.match(info, new RegExp(`<key>NS${permission}UsageDescription</key>`));
      assert.match(texts, new RegExp(`NS${permission}UsageDescription = "[^"]+";`));
    }
  }
  assert.match(info, /<string>com\.googleusercontent\.apps\.12-ab</);
  const entitlements = read('ios', 'Brivola', 'Brivola.entitlements');
  assert.match(entitlements, /applinks:brivola\.mx/);
  assert.match(entitlements, /com\.apple\.developer\.applesignin/);
});
