import { createHash } from 'node:crypto';
import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { ServerError } from '../orm/errors.ts';
import type { Values } from '../orm/values.ts';
import type { Kind } from './routes.ts';

const compress = promisify(gzip);
const LARGEST_BODY = 64 * 1024 * 1024;
/** Smaller answers fit one packet anyway. */
const WORTH_COMPRESSING = 1400;

/** Pages of the native shell come from these origins. */
const SHELL_ORIGINS = ['https://localhost', 'capacitor://localhost'];

export function allowShell(request: IncomingMessage, response: ServerResponse): void {
  const origin = request.headers.origin;
  response.setHeader('Vary', 'Origin, Accept-Encoding');
  if (!origin || !SHELL_ORIGINS.includes(origin)) return;
  response.setHeader('Access-Control-Allow-Origin', origin);
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST');
  response.setHeader(
    'Access-Control-Allow-Headers',
    'Content-Type, Accept, Authorization, X-Openerp, X-Openerp-Session-Id',
  );
  response.setHeader('Access-Control-Max-Age', '86400');
}

/** A request as it came, understood as far as its form goes. */
export interface Asked {
  kind: Kind;
  method: string;
  path: string;
  query: string;
  headers: IncomingHttpHeaders;
  body: string;
  /** The query of a GET, the fields of a form, or the members of a JSON object. */
  params: Values;
}

/** Reads a request; gives undefined for one that makes no sense or is larger than any that the app sends. */
export async function understand(request: IncomingMessage): Promise<Asked | undefined> {
  const { pathname: path, search: query, searchParams } = new URL(`http://server${request.url}`);
  const method = request.method ?? 'GET';
  const body = await readBody(request);
  const content = body === undefined ? undefined : parseBody(body);
  if (body === undefined || !content) return undefined;
  const kind = method !== 'POST' ? 'get' : 'jsonrpc' in content ? 'json' : 'form';
  const params = kind === 'get' ? Object.fromEntries(searchParams) : content;
  return { kind, method, path, query, headers: request.headers, body, params };
}

async function readBody(request: IncomingMessage): Promise<string | undefined> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    if (size > LARGEST_BODY) return undefined;
    chunks.push(chunk);
  }
  return Buffer.concat(chunks).toString('utf8');
}

/** The members of a JSON object, or form fields, of which the last of a name counts. */
function parseBody(body: string): Values | undefined {
  if (!body.startsWith('{')) return Object.fromEntries(new URLSearchParams(body));
  try {
    return JSON.parse(body) as Values;
  } catch {
    return undefined;
  }
}

/** The error record that clients know how to read. */
export function errorRecord(error: unknown): Values {
  const known = error instanceof ServerError ? error : undefined;
  const message = error instanceof Error ? error.message : String(error);
  if (!known) console.error(error);
  return {
    code: known?.code ?? 200,
    message: known?.title ?? 'Odoo Server Error',
    data: {
      name: known?.exception ?? 'builtins.Exception',
      message: message + (known?.tail ?? ''),
      debug: `${known?.exception ?? 'builtins.Exception'}: ${message}`,
      arguments: [message],
      exception_type: known?.type ?? 'internal_error',
    },
  };
}

export async function send(
  response: ServerResponse,
  status: number,
  type: string,
  content: string | Buffer,
): Promise<void> {
  let body: Buffer = typeof content === 'string' ? Buffer.from(content) : content;
  const isText = /^(text|application\/(json|javascript)|image\/svg)/.test(type);
  if (isText && body.length > WORTH_COMPRESSING && accepts(response.req, 'accept-encoding', 'gzip')) {
    body = await compress(body);
    response.setHeader('Content-Encoding', 'gzip');
  }
  response.writeHead(status, {
    'Content-Type': isText ? `${type}; charset=utf-8` : type,
    'Content-Length': body.length,
    'X-Content-Type-Options': 'nosniff',
  });
  response.end(response.req.method === 'HEAD' ? undefined : body);
}

/** Sends a file; a browser that holds it already is told so instead. */
export async function sendFile(response: ServerResponse, type: string, content: string | Buffer): Promise<void> {
  const mark = `"${createHash('sha1').update(content).digest('base64url')}"`;
  response.setHeader('ETag', mark);
  response.setHeader('Cache-Control', 'private, no-cache');
  if (response.req.headers['if-none-match'] === mark) response.writeHead(304).end();
  else await send(response, 200, type, content);
}

export const sendJson = (response: ServerResponse, content: unknown, status = 200): Promise<void> =>
  send(response, status, 'application/json', JSON.stringify(content));

export const accepts = (request: IncomingMessage, header: 'accept' | 'accept-encoding', wanted: string): boolean =>
  String(request.headers[header] ?? '').includes(wanted);
