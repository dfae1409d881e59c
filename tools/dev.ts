// The app on sample data, at one address; the page follows each change of the sources.
import { spawn } from 'node:child_process';
import process from 'node:process';
import { startServer } from '../server/app.ts';

const port = Number(process.env.PORT || 8100);
/**
 * With the default, the page is at 8100 and `ng serve` listens on 8101.
 */
const live = port + 1;

const { url } = await startServer({ port, host: process.env.HOST, live }).catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`Port ${port} is taken. Choose another one: PORT=9000 npm start`);
  process.exit(1);
});

// `ng serve` would take PORT for its own.
const { PORT: _taken, ...env } = process.env;
const serve = ['node_modules/@angular/cli/bin/ng.js', 'serve', '--port', String(live)];
/**
 * Standard output is piped because the handler below searches it; errors go straight to the
 * terminal.
 */
const builder = spawn(process.execPath, serve, { env, stdio: ['ignore', 'pipe', 'inherit'] });
builder.once('exit', (code) => process.exit(code ?? 1));
process.once('exit', () => builder.kill());
// A signal's default end skips the `exit` handlers; leaving through `process.exit` lets the one
// above stop the builder.
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => process.exit());

let isReady = false;
builder.stdout.on('data', (said: Buffer) => {
  const text = said.toString();
  if (text.includes('ERROR')) process.stderr.write(text);
  // The address is announced once, at the first output with "Local:"; later output passes only if
  // it contains "ERROR".
  if (isReady || !text.includes('Local:')) return;
  isReady = true;
  console.log(`\nVelquin is at ${url}\nSign in as demo, ana or luis; each password is the name.\n`);
});
