import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Application } from './application.ts';
import { areas } from './areas/areas.ts';
import { Listener } from './http/listener.ts';
import { LiveSite } from './http/live-site.ts';
import { Site } from './http/site.ts';
import { TestSwitch } from './http/switch.ts';

export interface ServerOptions {
  /** 0 or none takes any free port. */
  port?: number;
  host?: string;
  /** Folder of the built app, to be served from the same origin. */
  www?: string;
  /** Port of a development server that serves the app in place of a folder. */
  live?: number;
  /** Opens the switch with which tests make requests fail, wait or tell. */
  testing?: boolean;
  /** How long a poll is held when nothing happens. */
  pollSeconds?: number;
}

export interface RunningServer {
  port: number;
  url: string;
  close(): Promise<void>;
}

/** Starts a server on fresh sample data. */
export async function startServer(options: ServerOptions = {}): Promise<RunningServer> {
  const app = new Application({ pollSeconds: options.pollSeconds ?? 50 }, areas);
  const live = options.live ? new LiveSite(options.live) : undefined;
  const site = live ?? (options.www ? new Site(options.www) : undefined);
  const listener = new Listener(app, site, options.testing ? new TestSwitch(app) : undefined);
  const server = createServer((request, response) => {
    listener.answer(request, response).catch((error: unknown) => {
      // A client that hangs up in the middle of its request is no fault of ours.
      if (!request.destroyed) console.error(error);
      response.destroy();
    });
  });
  // A test shares its process with the server: after a long pause it would send just as its connection is closed.
  if (options.testing) server.keepAliveTimeout = 0;
  if (live) server.on('upgrade', (request, socket) => live.upgrade(request, socket));
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(options.port ?? 0, options.host ?? 'localhost', resolve);
  });
  const { port } = server.address() as AddressInfo;
  return {
    port,
    url: `http://localhost:${port}`,
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}
