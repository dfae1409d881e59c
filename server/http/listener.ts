import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Application } from '../application.ts';
import { AccessError, MissingError, NotFoundError, SessionExpiredError } from '../orm/errors.ts';
import { isValues, type Values } from '../orm/values.ts';
import { Download, type Exchange, type Route } from './routes.ts';
import type { Site } from './site.ts';
import type { TestSwitch } from './switch.ts';
import { allowShell, errorRecord, parseBody, readBody, send, sendFile, sendJson } from './wire.ts';

const LANGUAGES: Record<string, string> = { es: 'es_ES', en: 'en_US', zh: 'zh_CN' };
const STATUS = new Map<unknown, number>([
  [SessionExpiredError, 401],
  [AccessError, 403],
  [MissingError, 404],
  [NotFoundError, 404],
]);

/** Takes every request from the wire to its endpoint and back. */
export class Listener {
  private readonly app: Application;
  private readonly site: Site | undefined;
  private readonly tests: TestSwitch | undefined;

  constructor(app: Application, site?: Site, tests?: TestSwitch) {
    this.app = app;
    this.site = site;
    this.tests = tests;
  }

  async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { pathname: path, search: query, searchParams } = new URL(`http://server${request.url}`);
    const method = request.method === 'HEAD' ? 'GET' : (request.method ?? 'GET');
    allowShell(request, response);
    if (method === 'OPTIONS') return void response.writeHead(204).end();
    const body = await readBody(request);
    if (body === undefined) return send(response, 413, 'text/plain', 'Too large');
    const content = parseBody(body);
    if (!content) return send(response, 400, 'text/plain', 'Not JSON');
    const params = method === 'GET' ? Object.fromEntries(searchParams) : content;
    if (this.tests && path.startsWith('/test/')) return sendJson(response, this.tests.command(method, path, params));

    const isCall = method === 'POST' && 'jsonrpc' in content;
    const kind = isCall ? 'json' : method === 'POST' ? 'form' : 'get';
    try {
      const entry = { method, path, query, headers: request.headers, body, params };
      const outcome = (await this.tests?.hinder(entry)) ?? 'go on';
      if (outcome === 'drop') return void request.socket.destroy();
      if (outcome === '500') return await send(response, 500, 'text/plain', 'Internal Server Error');
      const result = outcome === 'false' ? false : await this.run(kind, path, params, request, response);
      if (result instanceof Download) return await sendFile(response, result.type, result.body);
      if (isCall) return await sendJson(response, { jsonrpc: '2.0', id: null, result });
      if (result !== undefined) return await sendJson(response, result);
      if (method === 'GET' && (await this.site?.serve(path, response))) return;
      await send(response, 404, 'text/plain', 'Not Found');
    } catch (error) {
      if (response.headersSent) return void response.destroy();
      const failure = { error: errorRecord(error) };
      if (isCall) return sendJson(response, { jsonrpc: '2.0', id: null, ...failure });
      const status = STATUS.get((error as object).constructor) ?? 500;
      return sendJson(response, failure, kind === 'form' ? 200 : status);
    }
  }

  /** Runs the endpoint of an address; gives undefined where there is none for a GET or a form. */
  private run(
    kind: Route['kind'],
    path: string,
    content: Values,
    request: IncomingMessage,
    response: ServerResponse,
  ): unknown {
    for (const route of this.app.routes) {
      const match = route.kind === kind && route.pattern.exec({ pathname: path });
      if (!match) continue;
      const { headers } = request;
      const uid = this.app.sessions.userOf(headers, route.cookie === true);
      if (!uid && !route.open) throw new SessionExpiredError('Session expired');
      const params = kind === 'json' ? (isValues(content['params']) ? content['params'] : {}) : content;
      const leaving = new AbortController();
      response.once('close', () => leaving.abort());
      const reply: Exchange['reply'] = {};
      const env = this.app.env(uid, contextOf(params, uid, headers['accept-language']));
      const parts = match.pathname.groups;
      const exchange = { app: this.app, env, params, parts, headers, gone: leaving.signal, reply };
      const result = this.app.store.atomic(() => route.handler(exchange));
      for (const [name, value] of Object.entries(reply)) response.setHeader(name, value);
      return result;
    }
    if (kind === 'json') throw new NotFoundError(`There is nothing at ${path}.`);
    return undefined;
  }
}

/** The context that a call carries; without a session the browser's language counts. */
function contextOf({ context, kwargs, args }: Values, uid: number, language = ''): Values {
  const button = Array.isArray(args) ? args.at(-1) : undefined;
  const given = [isValues(kwargs) ? kwargs['context'] : undefined, context, button].find(isValues) ?? {};
  return uid || given['lang'] ? given : { ...given, lang: LANGUAGES[language.slice(0, 2)] ?? 'es_ES' };
}
