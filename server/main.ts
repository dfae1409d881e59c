/*
 * Starts the server with settings from environment variables, port 8100 by default, and prints its
 * address.
 */
import { startServer } from './app.ts';

const { PORT, HOST, WWW, TESTING, POLL_SECONDS } = process.env;
const { url } = await startServer({
  port: Number(PORT || 8100),
  host: HOST,
  www: WWW,
  testing: TESTING === '1',
  pollSeconds: POLL_SECONDS ? Number(POLL_SECONDS) : undefined,
});
console.log(`ready on ${url}`);
