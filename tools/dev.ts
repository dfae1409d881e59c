// The app on sample data, at one address; the page follows each change of the sources.
import { spawn } from 'node:child_process';
import process from 'node:process';
import { startServer } from '../server/app.ts';

const port = Number(process.env.PORT || 8100);
const live = port + 1;

// `ng serve` would take PORT for its own.
const { PORT: _taken, ...env } = process.env;
const builder = spawn('npx', ['ng', 'serve', '--port', String(live)], {
  env,
  stdio: ['ignore', 'pipe', 'inherit'],
  shell: process.platform === 'win32',
});
builder.once('exit', (code) => process.exit(code ?? 1));
process.once('exit', () => builder.kill());
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => process.exit());

builder.stdout.on('data', (said: Buffer) => {
  const text = said.toString();
  if (text.includes('ERROR')) process.stderr.write(text);
  if (text.includes('Local:')) void open();
});

let opened = false;
async function open(): Promise<void> {
  if (opened) return;
  opened = true;
  const { url } = await startServer({ port, host: process.env.HOST, live });
  console.log(`\nVelquin is at ${url}\nSign in as demo, ana or luis; each password is the name.\n`);
}
