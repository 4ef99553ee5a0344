import assert from 'node:assert/strict';
import { execFile } from 'node:child_process';
import { once } from 'node:events';
import fs from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import os from 'node:os';
import path from 'node:path';
import { text } from 'node:stream/consumers';
import { after, before, test } from 'node:test';

import { EXPO } from './processes';

const EXAMPLES = ['.env.example', 'supabase/.env.example', 'supabase/functions/.env.example'];

const read = (file: string) => fs.readFileSync(file, 'utf8');
const namesIn = (source: string, pattern: RegExp) => [...new Set(source.match(pattern))].sort();

// An operator's copy of the project.
const project = fs.mkdtempSync(path.join(os.tmpdir(), 'brivola-settings-'));
before(() => {
  const files = [
    'app.config.ts',
    'metro.config.js',
    'package.json',
    'assets/locales',
    'supabase/config.toml',
    'supabase/templates',
  ];
  for (const name of files) fs.cpSync(name, path.join(project, name), { recursive: true });
  fs.symlinkSync(path.resolve('node_modules'), path.join(project, 'node_modules'));
});
after(() => fs.rmSync(project, { recursive: true, force: true }));

/** Copies the examples and fills in what they demand, except these. */
function fillIn(...forgotten: string[]) {
  const valueOf = (name: string) => (/URL|ORIGIN/.test(name) ? 'https://tienda.mx' : 'a@tienda.mx');
  for (const example of EXAMPLES.slice(0, 2)) {
    const filled = read(example).replace(/^(\w+)=$/gm, (line, name) =>
      forgotten.includes(name) ? line : line + valueOf(name),
    );
    fs.writeFileSync(path.join(project, example.replace('.example', '')), filled);
  }
}

function run(words: string[], settings: object = {}) {
  const env = {
    PATH: process.env.PATH,
    HOME: project,
    CI: '1',
    EXPO_OFFLINE: '1',
    DO_NOT_TRACK: '1',
    ...settings,
  };
  return new Promise<{ hasFailed: boolean; output: string }>((resolve) => {
    execFile(process.execPath, words, { cwd: project, env: env as never }, (error, out, errors) =>
      resolve({ hasFailed: error !== null, output: out + errors }),
    );
  });
}

/** Runs the real CLI against a new project's management API, which only listens. */
async function pushConfig() {
  let sent: Record<string, unknown> | undefined;
  const auth = { site_url: 'http://localhost:3000', uri_allow_list: '', sms_autoconfirm: false };
  const api = createServer(async (request, response) => {
    if (request.url!.endsWith('/config/auth')) sent = JSON.parse(await text(request));
    response.setHeader('content-type', 'application/json');
    const data = { type: 'project_config', id: 'new', attributes: { auth } };
    response.end(JSON.stringify({ data, selected_addons: [], available_addons: [] }));
  });
  await once(api.listen(0, '127.0.0.1'), 'listening');
  const url = `http://127.0.0.1:${(api.address() as AddressInfo).port}`;
  const profile = `name: test\napi_url: ${url}\ndashboard_url: ${url}\nproject_host: localhost\n`;
  fs.writeFileSync(path.join(project, 'profile.yaml'), profile);
  const options = ['--profile', 'profile.yaml', '--project-ref', 'a'.repeat(20), '--yes'];
  const { output } = await run(
    ['--import', 'tsx', path.resolve('scripts/push-config.ts'), ...options],
    { SUPABASE_ACCESS_TOKEN: `sbp_${'0'.repeat(40)}` },
  );
  api.close().closeAllConnections();
  return { sent, output };
}

test('the examples and the page for operators name every setting, once', () => {
  const functions = fs
    .readdirSync('supabase/functions', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts'))
    .map((file) => read(`supabase/functions/${file}`));
  const code = ['src/settings.ts', 'app.config.ts', 'supabase/config.toml'].map(read);
  const used = namesIn(
    [...code, ...functions].join(),
    /(?<=process\.env\.|"env\(|env\.get\(')(?!NODE_ENV|SUPABASE_)\w+/g,
  );
  // The crash reporter's own build step reads this one.
  const expected = [...used, 'SENTRY_AUTH_TOKEN'].sort();
  const listed = (source: string, pattern: RegExp) => source.match(pattern)?.sort();
  assert.deepEqual(listed(EXAMPLES.map(read).join(''), /(?<=^|^# )\w+(?==$)/gm), expected);
  assert.deepEqual(listed(read('docs/going-online.md'), /(?<=`)[A-Z]+_[A-Z_]+(?=`)/g), expected);
});

test('a production build names the settings that it lacks', async () => {
  const demanded = read('.env.example').match(/^\w+(?==$)/gm)!;
  const forgotten = demanded.filter((name) => name !== 'EXPO_PUBLIC_BACKEND_URL');
  fillIn(...forgotten);
  const builds = [
    await run([EXPO, 'export', '-p', 'web']),
    // What a phone's release build runs.
    await run([
      EXPO,
      'export:embed',
      '--platform',
      'android',
      '--dev',
      'false',
      '--entry-file',
      'app.config.ts',
      '--bundle-output',
      'bundle',
    ]),
  ];
  for (const { hasFailed, output } of builds) {
    assert.ok(hasFailed);
    assert.ok(output.includes(`needs ${forgotten.join(', ')}:`), output);
  }
});

test('the settings give the app its links, and crash reports their build step', async () => {
  fillIn();
  const { output } = await run([EXPO, 'config', '--json'], {
    EXPO_PUBLIC_CRASH_REPORT_URL: 'https://key@reports.example/1',
  });
  assert.match(output, /applinks:tienda\.mx/);
  assert.match(output, /@sentry\/react-native/);
});

test('unless told otherwise, the app loads the real captcha', async () => {
  const script = `console.log(require(${JSON.stringify(path.resolve('src/settings.ts'))}).settings.captchaScriptUrl)`;
  const { output } = await run(['--import', 'tsx', '-e', script]);
  assert.equal(new URL(output).host, 'challenges.cloudflare.com');
});

test('no setting reaches the hosted project while one is missing', async () => {
  fillIn('EXPO_PUBLIC_WEB_ORIGIN', 'SMTP_USER');
  const { sent, output } = await pushConfig();
  assert.equal(sent, undefined);
  assert.match(output, /lack EXPO_PUBLIC_WEB_ORIGIN, SMTP_USER\./);
});

test('the hosted project keeps asking for codes, and leads back to the site alone', async () => {
  fillIn();
  const { sent, output } = await pushConfig();
  assert.ok(sent, output);
  assert.notEqual(sent.sms_autoconfirm, true);
  assert.notEqual(sent.mailer_autoconfirm, true);
  assert.equal(sent.sms_otp_exp, 600);
  assert.equal(sent.site_url, 'https://tienda.mx');
  // For a file that it doesn't find, the CLI sends a text of its own.
  assert.match(String(sent.mailer_templates_password_changed_notification_content), /Brivola/);
  assert.doesNotMatch(JSON.stringify(sent), /env\(|localhost|127\.0\.0\.1/);
});
