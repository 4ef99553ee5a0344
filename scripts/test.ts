import { spawn } from 'node:child_process';
import fs from 'node:fs';

import { chromiumPath } from './chromium';
import { sideBySide } from './machine';
import { fail } from './processes';

type Result = { name: string; passed: number; failed: number; output: string; seconds: number };
type Step = { name: string; command: string[]; count?: (output: string, ok: boolean) => Counts };
type Counts = { passed: number; failed: number };

const number = (text: string, pattern: RegExp) => Number(text.match(pattern)?.[1] ?? 0);

/** A step without cases of its own counts as one. */
const whole = (_: string, ok: boolean) => ({ passed: ok ? 1 : 0, failed: ok ? 0 : 1 });
const jest = (output: string) => ({
  passed: number(output, /^Tests:.*?(\d+) passed/m),
  failed: number(output, /^Tests:.*?(\d+) failed/m),
});
const nodeTests = (output: string) => ({
  passed: number(output, /^(?:#|ℹ) pass (\d+)/m),
  failed: number(output, /^(?:#|ℹ) fail (\d+)/m),
});
const journeys = (output: string) => ({
  passed: number(output, /^\s+(\d+) passed/m) + number(output, /^\s+(\d+) flaky/m),
  failed: number(output, /^\s+(\d+) failed/m),
});

function run({ name, command, count = whole }: Step): Promise<Result> {
  const started = Date.now();
  return new Promise((resolve) => {
    const child = spawn(command[0]!, command.slice(1), {
      env: { ...process.env, CI: '1', FORCE_COLOR: '0', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    child.on('close', (code) => {
      const counts = count(output, code === 0);
      // A runner that broke before its first case has failed, whatever it counted.
      if (code !== 0 && counts.failed === 0) counts.failed = 1;
      const seconds = Math.round((Date.now() - started) / 1000);
      console.log(`${code === 0 ? '✓' : '✗'} ${name} (${seconds} s)`);
      for (const [note] of output.matchAll(/Note: .*/g)) console.log(`  ${note}`);
      if (code !== 0 || /^\s+\d+ flaky/m.test(output)) console.log(output.slice(-20_000));
      resolve({ name, ...counts, output, seconds });
    });
  });
}

function backendTests() {
  const folders = ['local-backend', 'supabase', 'scripts'];
  return folders.flatMap((folder) =>
    (fs.readdirSync(folder, { recursive: true }) as string[])
      .filter((file) => file.endsWith('.test.ts') && !file.includes('node_modules'))
      .map((file) => `${folder}/${file}`),
  );
}

async function test() {
  chromiumPath();
  // Links between screens only compile once the list of routes is written.
  const routes = await run({
    name: 'routes',
    command: ['npm', 'run', '-s', 'routes'],
  });
  const lanes: Step[][] = [
    [
      { name: 'types', command: ['npx', 'tsc', '--noEmit'] },
      { name: 'types of the database', command: ['npm', 'run', '-s', 'types', '--', '--check'] },
      { name: 'lint', command: ['npx', 'eslint', '.', '--max-warnings=0'] },
      { name: 'format', command: ['npx', 'prettier', '--check', '.', '--log-level', 'warn'] },
      {
        name: 'unit and component tests',
        command: ['npx', 'jest', `--maxWorkers=${sideBySide(3)}`],
        count: jest,
      },
    ],
    [
      {
        name: 'backend tests',
        command: [
          ...['node', '--import', 'tsx', '--test', `--test-concurrency=${sideBySide(2)}`],
          ...backendTests(),
        ],
        count: nodeTests,
      },
      {
        name: 'every screen on an iPhone',
        command: [
          'npx',
          'jest',
          '--preset',
          'jest-expo/ios',
          'src/shell/every-screen',
          'src/shell/coming-back',
          'TapShield',
        ],
        count: jest,
      },
    ],
    [
      { name: 'web build', command: ['npx', 'tsx', 'scripts/build.ts', 'web'] },
      { name: 'journeys', command: ['npx', 'playwright', 'test'], count: journeys },
      { name: 'Android build', command: ['npx', 'tsx', 'scripts/build.ts', 'android'] },
      { name: 'iOS build', command: ['npx', 'tsx', 'scripts/build.ts', 'ios'] },
      { name: 'first load', command: ['npx', 'tsx', 'scripts/size.ts'] },
    ],
  ];
  const results = [routes];
  async function runLanes() {
    for (let lane = lanes.pop(); lane; lane = lanes.pop()) {
      for (const step of lane) results.push(await run(step));
    }
  }
  await Promise.all(Array.from({ length: sideBySide(lanes.length, 2) }, runLanes));
  console.log(results.find(({ name }) => name === 'first load')?.output.trim());
  const sum = (key: 'passed' | 'failed') =>
    results.reduce((total, result) => total + result[key], 0);
  console.log(`${sum('passed')} passed, ${sum('failed')} failed`);
  process.exit(sum('failed') === 0 ? 0 : 1);
}

test().catch(fail);
