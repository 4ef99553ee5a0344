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

/** Whether node_modules holds what the lock file names; packages for other systems may be absent. */
function isInstalled() {
  const read = (file) => JSON.parse(fs.readFileSync(path.join(root, file), 'utf8')).packages;
  try {
    const installed = read('node_modules/.package-lock.json');
    return Object.entries(read('package-lock.json')).every(
      ([name, { version, optional }]) =>
        name === '' || (installed[name] ? installed[name].version === version : optional),
    );
  } catch {
    return false;
  }
}

if (!isInstalled()) {
  console.error('Installing packages…');
  const run = (...command) =>
    spawnSync(command[0], command.slice(1), {
      cwd: root,
      stdio: ['ignore', 2, 2],
      shell: process.platform === 'win32',
    }).status === 0;
  if (
    !run('npm', 'ci', '--ignore-scripts', '--no-audit', '--no-fund') ||
    !run('npm', 'run', 'postinstall')
  ) {
    const { bavail, bsize } = fs.statfsSync(root);
    fail(
      bavail * bsize < 100e6
        ? 'The disk is full: Brivola needs about 2 GB for its packages.'
        : 'Installing the packages failed; the lines above say why.',
    );
  }
}

const [command, ...options] = process.argv.slice(2);
const child = spawn(
  process.execPath,
  ['--import', 'tsx', path.join('scripts', `${command}.ts`), ...options],
  { cwd: root, stdio: 'inherit' },
);
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal));
child.on('exit', (code) => process.exit(code ?? 1));
