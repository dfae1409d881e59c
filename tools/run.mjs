// Behind `npm start` and `npm test`: installs what is missing, then runs the steps.
// A fresh machine runs this with whatever Node it has; the steps run on the Node that comes with the packages.
import { Buffer } from 'node:buffer';
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { delimiter, join } from 'node:path';
import process from 'node:process';

/** Each check with those that must have passed before it; of those that could start, the earlier one does. */
const CHECKS = {
  build: [],
  e2e: ['build'],
  unit: [],
  lint: [],
  types: [],
  'unit:server': [],
  native: ['build'],
};
/** Most checks keep more than one core busy. */
const AT_ONCE = Math.max(1, Math.floor(availableParallelism() / 2));
const shell = process.platform === 'win32';
const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

installPackages();
if (process.argv[2] === 'start') {
  run('npm', ['run', 'dev']);
} else {
  process.env.CHROMIUM = findBrowser() ?? installBrowser();
  const passed = await runChecks();
  const others = Object.keys(CHECKS).filter((check) => !passed.has(check));
  console.log(
    others.length ? `\nFailed, or not run for want of a build: ${others.join(', ')}.` : '\nAll checks passed.',
  );
  process.exitCode = others.length ? 1 : 0;
}

/** Runs the checks side by side, and gives those that passed. */
async function runChecks() {
  const waiting = new Set(Object.keys(CHECKS));
  const running = new Set();
  const passed = new Set();
  for (;;) {
    const ready = [...waiting].filter((check) => CHECKS[check].every((needed) => passed.has(needed)));
    for (const check of ready.slice(0, AT_ONCE - running.size)) {
      waiting.delete(check);
      const ending = runCheck(check).then((hasPassed) => {
        if (hasPassed) passed.add(check);
        running.delete(ending);
      });
      running.add(ending);
    }
    if (!running.size) return passed;
    await Promise.race(running);
  }
}

/** Prints all that a check said in one piece, when it ends. */
async function runCheck(check) {
  console.log(`-- ${check} starts`);
  const start = Date.now();
  const said = [];
  const child = spawn('npm', ['run', '--silent', check], { stdio: ['ignore', 'pipe', 'pipe'], shell });
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (chunk) => said.push(chunk));
  child.on('error', (error) => said.push(Buffer.from(error.message)));
  const hasPassed = (await new Promise((ended) => child.on('close', ended))) === 0;
  const seconds = Math.round((Date.now() - start) / 1000);
  console.log(`\n== ${check}: ${hasPassed ? 'passed' : 'FAILED'} after ${seconds} s\n${Buffer.concat(said)}`);
  return hasPassed;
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
    // In a machine's first minutes, another installation is often under way. An update doesn't wait for that by itself.
    run('sh', ['-c', 'until apt-get update -qq; do [ $((tries += 1)) -lt 36 ] || exit 1; sleep 5; done']);
    const wait = ['-o', 'DPkg::Lock::Timeout=600'];
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...wait, 'chromium']);
  }
  const browser = findBrowser();
  if (browser) return browser;
  console.error('The browser tests need Chromium: install it, or name its path in the setting CHROMIUM.');
  process.exit(1);
}

function run(command, args) {
  const { status } = spawnSync(command, args, { stdio: 'inherit', shell });
  if (status !== 0) process.exit(status ?? 1);
}
