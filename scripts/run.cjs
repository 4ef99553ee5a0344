// Runs on any Node, before anything is installed: `node scripts/run.cjs start|test|preview`.
const { spawn, spawnSync } = require('node:child_process');
const fs = require('node:fs');
const path = require('node:path');

const root = path.join(__dirname, '..');
const fail = (sentence) => {
  console.error(sentence);
  process.exit(1);
};

if (Number(process.versions.node.split('.')[0]) < 20) {
  fail(`Brivola needs Node.js 20 or newer; this is ${process.versions.node}.`);
}

const installed = path.join(root, 'node_modules', '.brivola-installed');
const lock = fs.readFileSync(path.join(root, 'package-lock.json'), 'utf8');
if (!fs.existsSync(installed) || fs.readFileSync(installed, 'utf8') !== lock) {
  console.error('Installing packages…');
  const npm = spawnSync('npm', ['ci', '--ignore-scripts', '--no-audit', '--no-fund'], {
    cwd: root,
    stdio: ['ignore', 2, 2],
    shell: process.platform === 'win32',
  });
  if (npm.status !== 0) {
    const { bavail, bsize } = fs.statfsSync(root);
    fail(
      bavail * bsize < 100e6
        ? 'The disk is full: Brivola needs about 2 GB for its packages.'
        : 'Installing the packages failed; the lines above say why.',
    );
  }
  fs.writeFileSync(installed, lock);
}

const [command, ...options] = process.argv.slice(2);
const child = spawn(
  process.execPath,
  ['--import', 'tsx', path.join('scripts', `${command}.ts`), ...options],
  { cwd: root, stdio: 'inherit' },
);
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal));
child.on('exit', (code, signal) => process.exit(signal ? 0 : (code ?? 1)));
