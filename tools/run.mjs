// Behind `npm start` and `npm test`: installs what is missing, then runs the steps.
// A fresh machine runs this with whatever Node it has; the steps run on the Node that comes with the packages.
import { spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import process from 'node:process';

const CHECKS = ['lint', 'types', 'unit', 'unit:server', 'build', 'native', 'build:trial', 'e2e'];
const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

installPackages();
if (process.argv[2] === 'start') {
  run('npm', ['run', 'dev']);
} else {
  process.env.CHROMIUM = findBrowser() ?? installBrowser();
  for (const check of CHECKS) {
    console.log(`\n== ${check}`);
    run('npm', ['run', '--silent', check]);
  }
  console.log('\nAll checks passed.');
}

function installPackages() {
  const installed = 'node_modules/.package-lock.json';
  const current = existsSync(installed) && statSync(installed).mtimeMs >= statSync('package-lock.json').mtimeMs;
  if (!current) run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']);
}

function findBrowser() {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const found = folders.flatMap((folder) => BROWSERS.map((name) => join(folder, name))).find(existsSync);
  return process.env.CHROMIUM || found;
}

function installBrowser() {
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    run('apt-get', ['update', '-qq']);
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium']);
  }
  const browser = findBrowser();
  if (browser) return browser;
  console.error('The browser tests need Chromium: install it, or name its path in the setting CHROMIUM.');
  process.exit(1);
}

function run(command, args) {
  const { status } = spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32' });
  if (status !== 0) process.exit(status ?? 1);
}
