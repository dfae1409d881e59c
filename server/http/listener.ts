import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Application } from '../application.ts';
import { AccessError, MissingError, NotFoundError, SessionExpiredError } from '../orm/errors.ts';
import { isValues, valuesOf, type Values } from '../orm/values.ts';
import { Download, type Exchange } from './routes.ts';
import type { LiveSite } from './live-site.ts';
import type { Site } from './site.ts';
import type { TestSwitch } from './switch.ts';
import { allowShell, errorRecord, send, sendFile, sendJson, understand, type Asked } from './wire.ts';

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
  private readonly site: Site | LiveSite | undefined;
  private readonly tests: TestSwitch | undefined;

  constructor(app: Application, site?: Site | LiveSite, tests?: TestSwitch) {
    this.app = app;
    this.site = site;
    this.tests = tests;
  }

  async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    allowShell(request, response);
    if (request.method === 'OPTIONS') return void response.writeHead(204).end();
    const asked = await understand(request);
    if (!asked) return send(response, 400, 'text/plain', 'Bad Request');
    try {
      if (this.tests && asked.path.startsWith('/test/')) return await sendJson(response, this.tests.command(asked));
      const outcome = (await this.tests?.hinder(asked)) ?? 'go on';
      if (outcome === 'drop') return void request.socket.destroy();
      if (outcome === '500') return await send(response, 500, 'text/plain', 'Internal Server Error');
      await this.deliver(asked, outcome === 'false' ? false : await this.run(asked, response), response);
    } catch (error) {
      if (response.headersSent) response.destroy();
      else await this.refuse(asked, error, response);
    }
  }

  /** Runs the endpoint of an address; gives undefined where there is none for a GET or a form. */
  private run({ kind, path, headers, params: content }: Asked, response: ServerResponse): unknown {
    for (const route of this.app.routes) {
      const match = route.kind === kind && route.pattern.exec({ pathname: path });
      if (!match) continue;
      const uid = this.app.sessions.userOf(headers);
      if (!uid && !route.open) throw new SessionExpiredError('Session expired');
      const params = kind === 'json' ? valuesOf(content['params']) : content;
      const leaving = new AbortController();
      response.once('close', () => leaving.abort());
      const exchange: Exchange = {
        app: this.app,
        env: this.app.env(uid, contextOf(params, uid, headers['accept-language'])),
        params,
        parts: match.pathname.groups,
        headers,
        gone: leaving.signal,
        setHeader: (name, value) => response.setHeader(name, value),
      };
      return this.app.store.atomic(() => route.handler(exchange));
    }
    if (kind === 'json') throw new NotFoundError(`There is nothing at ${path}.`);
    return undefined;
  }

  private async deliver({ kind, path }: Asked, result: unknown, response: ServerResponse): Promise<void> {
    if (kind === 'json') return sendJson(response, { jsonrpc: '2.0', id: null, result });
    if (result instanceof Download) return sendFile(response, result.type, result.body);
    if (result !== undefined) return sendJson(response, result);
    if (kind === 'get' && (await this.site?.serve(path, response))) return;
    return send(response, 404, 'text/plain', 'Not Found');
  }

  /** Calls and forms learn of a failure from its record, a GET from its status too. */
  private refuse({ kind, path }: Asked, error: unknown, response: ServerResponse): Promise<void> {
    const failure = { error: errorRecord(error) };
    if (kind === 'json') return sendJson(response, { jsonrpc: '2.0', id: null, ...failure });
    const status = kind === 'form' ? 200 : (STATUS.get((error as object).constructor) ?? 500);
    // Whoever may not have a file hears that there is none.
    if (status < 500 && path.startsWith('/web/content/'))
      return send(response, 404, 'text/html', '<!doctype html><title>404: Not Found</title>');
    return sendJson(response, failure, status);
  }
}

/** The context that a call carries; without a session the browser's language counts. */
function contextOf(params: Values, uid: number, language = ''): Values {
  const { context, kwargs, method, args } = params;
  // Buttons and the questions of forms carry it as their last argument.
  const last = Array.isArray(args) && (method === 'onchange' || 'domain_id' in params) ? args.at(-1) : undefined;
  const given = [valuesOf(kwargs)['context'], context, last].find(isValues) ?? {};
  // Unlike all other calls, it doesn't fall back to the user's own language.
  if (method === 'onchange') return { lang: 'en_US', ...given };
  return uid || given['lang'] ? given : { ...given, lang: LANGUAGES[language.slice(0, 2)] ?? 'es_ES' };
}
