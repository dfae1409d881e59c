import type { IncomingHttpHeaders } from 'node:http';
import type { Application } from '../application.ts';
import type { Env } from '../orm/env.ts';
import type { Values } from '../orm/values.ts';

export type Kind = 'json' | 'form' | 'get';

/** A request as an endpoint meets it. */
export interface Exchange {
  app: Application;
  /** The models as the session's user meets them. */
  env: Env;
  /** The parameters of a JSON-RPC call, the fields of a form, or the query of a GET. */
  params: Values;
  /** The named parts of the address. */
  parts: Record<string, string | undefined>;
  headers: IncomingHttpHeaders;
  /** Fires when the client no longer waits. */
  gone: AbortSignal;
  /** Sends a header along with the answer. */
  setHeader(name: string, value: string): void;
}

/** An answer that isn't JSON. */
export class Download {
  readonly body: Buffer | string;
  readonly type: string;

  constructor(body: Buffer | string, type: string) {
    this.body = body;
    this.type = type;
  }
}

interface Options {
  /** Answers people who aren't signed in too. */
  open?: boolean;
}
type Handler = (exchange: Exchange) => unknown;

/** An endpoint. A GET handler that gives undefined leaves the address to the app's page. */
export interface Route extends Options {
  kind: Kind;
  pattern: URLPattern;
  handler: Handler;
}

const route =
  (kind: Kind) =>
  (path: string, handler: Handler, options: Options = {}): Route => ({
    kind,
    pattern: new URLPattern({ pathname: `${path}{/}?` }),
    handler,
    ...options,
  });

/** A JSON-RPC call: parameters in the envelope, the answer as its `result`. */
export const json = route('json');
/** A form post, answered by plain JSON. */
export const form = route('form');
export const get = route('get');
