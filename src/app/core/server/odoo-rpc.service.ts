import { Injectable } from '@angular/core';
import { deviceStore, parseJson } from '../settings/device-store';
import { STORAGE_KEY_LEAVING, STORAGE_KEY_USER_CONTEXT } from '../settings/keys';
import { pause } from '../tools/pause';
import { Cookies } from './cookies';
import {
  endWith,
  holdBack,
  HttpFailure,
  isSessionExpired,
  isTurnedAway,
  isWrongLogin,
  OdooError,
  outlive,
  type ServerErrorTrace,
  toOdooError,
  TurnedAway,
} from './failures';
import { SharedRun } from './shared-run';
import { CALL_LIMIT_MS, inTime, limitForSending, LONG_CALL_LIMIT_MS } from './time-limit';
import type { Domain, FieldList } from './types';

const JSON_POST = { 'Content-Type': 'application/json' };
/** What people without an account ask for doesn't wait for a sign-in. */
const OPEN_PATHS = /^\/(web\/app|website_search\/public)\//;
/** How long the second call that ends a session waits for the first. */
const DESTROY_WAIT_MS = 1000;
/** How long a sign-in may take to end the session before, where that has failed. */
const END_AGAIN_LIMIT_MS = 3000;

/** Session context of the last sign-in, as the server sends it. */
export interface UserContext {
  uid?: number;
  lang?: string;
  tz?: string | false;
  [key: string]: unknown;
}

export interface SignInReply {
  uid: number;
  username?: string;
  company_id?: number;
  partner_id?: number;
  session_id?: string;
  user_context?: UserContext;
}

/** One page of records and the number of all that match. */
export interface SearchReadReply<T = Record<string, unknown>> {
  length: number;
  records: T[];
}

export interface RequestOptions {
  method?: 'post' | 'get';
  /** Replaces the JSON headers; the session's are always added. */
  headers?: Record<string, string>;
  /** Sends `params` as they are, without the JSON-RPC envelope. */
  asGiven?: boolean;
  /** Hands over the body of a GET as binary data with its media type. */
  binary?: boolean;
  /** Gives the request up. */
  signal?: AbortSignal;
  /** Takes a reply that comes after the request was given up. */
  late?: (reply: unknown) => void;
  /** Names another session than the present one. */
  sessionId?: string;
  /** After how many ms without an answer it fails, where the usual time doesn't fit. */
  limit?: number;
  /** Asks this server, without the session and its cookies. */
  otherServer?: string;
}

interface Account {
  login: string;
  password: string;
  version?: string;
}

interface Setup {
  odoo_server: string;
  http_auth?: string;
  /** Who is signed in on the device. */
  storedAccount?: () => Account | undefined;
  /** The server doesn't let the stored account in any more. */
  accountRefused?: () => void;
  /** A call has signed the stored account in anew. */
  renewed?: (reply: SignInReply) => void;
}

interface Reply {
  jsonrpc?: unknown;
  status?: unknown;
  data?: unknown;
  result?: unknown;
  error?: ServerErrorTrace;
}

/** The app's one client of the server's web controllers; everything else goes through `OdooProvider`. */
@Injectable({ providedIn: 'root' })
export class OdooRPCService {
  private readonly cookies = new Cookies();
  private odoo_server = '';
  private http_auth?: string;
  private hooks: Omit<Setup, 'odoo_server' | 'http_auth'> = {};
  private context: UserContext = storedContext();
  private sessionEnd = new AbortController();
  /** Who has signed in; their context stays as it is when the session is renewed. */
  private user?: string;
  private readonly signingIn = new SharedRun<SignInReply>();
  /** The end of the session before. A sign-in waits for that: it would end that one. */
  private ending = Promise.resolve();
  /** How many times the server has opened a session. */
  private opened = 0;

  init({ odoo_server, http_auth, ...hooks }: Setup): void {
    this.odoo_server = odoo_server;
    this.http_auth = http_auth;
    this.hooks = hooks;
  }

  setOdooServer(address: string): void {
    this.odoo_server = address;
  }

  /** @public For a server behind a password of its own: "name:password". */
  setHttpAuth(credentials: string): void {
    this.http_auth = credentials;
  }

  /** The live session context, not a copy. */
  getContext(): UserContext {
    return this.context;
  }

  setContextLang(code: string): void {
    if (this.context.lang) this.context.lang = code;
  }

  /** Aborted at the next sign-in or sign-out. */
  get session(): AbortSignal {
    return this.sessionEnd.signal;
  }

  /**
   * What needs a session waits for a sign-in that is under way, and fails with it. The server ends a session that was
   * idle for long: it refuses a call before doing anything, so the call is made again once the stored account is signed
   * in anew, and `session` goes on. Parameters that follow the session are given as a function.
   *
   * An answer that comes after its user's stay rejects: the step that was to follow it would be the next user's.
   */
  async sendRequest(path: string, params: unknown, options: RequestOptions = {}): Promise<unknown> {
    const { session } = this;
    try {
      const answer = await this.askIn(session, path, params, options);
      endWith(session);
      return answer;
    } catch (failure) {
      throw session.aborted || !this.hooks.storedAccount?.() ? outlive(failure) : failure;
    }
  }

  /** A sign-in that `isRetry` is the same user's: what they have asked for meanwhile stays valid. */
  async login(login: string, password: string, version?: string, isRetry = false): Promise<SignInReply> {
    const session = isRetry ? this.session : this.startSession();
    return this.openSession(session, { login, password, version });
  }

  /** Signs in to a server only to see whether it lets the account in: the session that runs stays as it is. */
  async proveAccount(otherServer: string, login: string, password: string, version?: string): Promise<void> {
    await this.authenticate({ login, password, version }, { otherServer });
  }

  /**
   * Ends the session on the server, and then the one of a cookie that the page can't reach, so that the server replaces
   * it. A sign-in that is under way is given up. Never rejects; `signal` gives both calls up.
   */
  async destroySession(signal: AbortSignal): Promise<void> {
    const sessionId = this.cookies.get_sessionId();
    this.startSession();
    await (this.ending = this.endSessions(sessionId, signal));
  }

  /** Forgets the session on the device; the server isn't asked. */
  logout(): void {
    this.startSession();
  }

  call(model: string, method: string, args: unknown[], kwargs: Kwargs = {}, asAdmin = false): Promise<unknown> {
    return this.callModel('/web/dataset/call_kw', model, method, args, kwargs, asAdmin);
  }

  callPublic(model: string, method: string, args: unknown[], kwargs: Kwargs = {}, asAdmin = false): Promise<unknown> {
    return this.callModel('/website_search/public/call_kw', model, method, args, kwargs, asAdmin);
  }

  searchRead(
    model: string,
    domain: Domain,
    fields: FieldList,
    limit: number,
    asAdmin = false,
  ): Promise<SearchReadReply> {
    const context = () => (asAdmin ? { ...this.context, asAdmin: true } : this.context);
    const params = () => ({ model, domain, fields, limit, context: context() });
    return this.sendRequest('/web/dataset/search_read', params) as Promise<SearchReadReply>;
  }

  private async askIn(session: AbortSignal, path: string, params: unknown, options: RequestOptions): Promise<unknown> {
    const signingIn = OPEN_PATHS.test(path) ? undefined : this.signingIn.of(session);
    if (signingIn) await signingIn;
    const { opened } = this;
    try {
      return await this.ask(path, params, options);
    } catch (failure) {
      if (session.aborted || !(await this.hasNewSession(failure, session, opened))) throw failure;
      return this.ask(path, params, options);
    }
  }

  private async ask(path: string, params: unknown, options: RequestOptions): Promise<unknown> {
    if (options.method === 'get') return this.get(path, options);
    return handleOdooErrors(await this.post(path, params, options));
  }

  /** Whether another session stands for the one in which a call has failed, `opened` being the count at that time. */
  private async hasNewSession(failure: unknown, session: AbortSignal, opened: number): Promise<boolean> {
    // A GET isn't told whether the session or a right was missing: any call is, and renews the session on its way.
    if (failure instanceof TurnedAway) await this.sendRequest('/web/session/get_session_info', {});
    else if (!isSessionExpired(failure)) return false;
    else if (opened === this.opened) await this.renewSession(session);
    return opened < this.opened && !session.aborted;
  }

  /** Rejects where the sign-in fails by anything else than a refused account. */
  private async renewSession(session: AbortSignal): Promise<void> {
    this.cookies.delete_sessionId();
    const account = this.hooks.storedAccount?.();
    // In another tab somebody else may have signed in meanwhile.
    if (!account || (this.user && this.user !== account.login)) return;
    try {
      this.hooks.renewed?.(await this.openSession(session, account));
    } catch (failure) {
      if (session.aborted) return;
      if (!isWrongLogin(failure)) throw failure;
      this.hooks.accountRefused?.();
    }
  }

  /** One sign-in serves all who need it at the same time. */
  private openSession(session: AbortSignal, account: Account): Promise<SignInReply> {
    return this.signingIn.join(session, async () => {
      await this.ending;
      // The line may have failed it.
      if (deviceStore.get(STORAGE_KEY_LEAVING))
        await (this.ending = this.endSessions('', AbortSignal.timeout(END_AGAIN_LIMIT_MS)));
      const late = (reply: unknown) => this.dropSession((reply as Reply).result as Partial<SignInReply>);
      const reply = await this.authenticate(account, { signal: session, late });
      if (session.aborted) {
        this.dropSession(reply);
        throw new OdooError('superseded', '', reply);
      }
      this.cookies.set_sessionId(reply.session_id ?? '');
      this.opened++;
      if (this.user === undefined) this.adopt(reply);
      return reply;
    });
  }

  private adopt({ username = '', user_context = {} }: SignInReply): void {
    this.user = username;
    this.context = user_context;
    deviceStore.set(STORAGE_KEY_USER_CONTEXT, JSON.stringify(user_context));
  }

  /** The server has opened it for somebody who has left meanwhile. */
  private dropSession({ session_id: sessionId }: Partial<SignInReply> = {}): void {
    this.cookies.deleteAllCookies();
    if (sessionId) void this.destroy({ sessionId });
  }

  private async endSessions(sessionId: string, signal: AbortSignal): Promise<void> {
    const own = sessionId && this.destroy({ sessionId, signal });
    await Promise.race([own, pause(DESTROY_WAIT_MS)]);
    this.cookies.delete_sessionId();
    const [isOver] = await Promise.all([this.destroy({ signal }), own]);
    if (isOver) deviceStore.remove(STORAGE_KEY_LEAVING);
  }

  /** Whether the session is over, as the server says. */
  private destroy(options: RequestOptions): Promise<boolean> {
    return this.ask('/web/session/destroy', {}, options).then(() => true, isSessionExpired);
  }

  private async authenticate(account: Account, options: RequestOptions = {}): Promise<SignInReply> {
    const signingIn = this.ask('/web/session/app/authenticate', account, options);
    const reply = (await signingIn.catch(holdBack)) as Partial<SignInReply>;
    if (!reply.uid) throw new OdooError('wrong_login', "Username and password don't match", reply);
    return reply as SignInReply;
  }

  private callModel(path: string, model: string, method: string, args: unknown[], kwargs: Kwargs, asAdmin: boolean) {
    const context = () => ({ ...kwargs.context, ...this.context, ...(asAdmin && { asAdmin: true }) });
    return this.sendRequest(path, () => ({ model, method, args, kwargs: { ...kwargs, context: context() } }));
  }

  private startSession(): AbortSignal {
    this.sessionEnd.abort();
    this.sessionEnd = new AbortController();
    this.user = undefined;
    this.cookies.delete_sessionId();
    return this.session;
  }

  private post(path: string, params: unknown, options: RequestOptions): Promise<Reply> {
    const body = options.asGiven ? asBody(params) : buildRequest(params);
    const limit = options.limit ?? limitForSending(body);
    return this.exchange(path, { ...options, limit }, { method: 'POST', body }) as Promise<Reply>;
  }

  private async get(path: string, options: RequestOptions): Promise<unknown> {
    try {
      return await this.exchange(path, { limit: options.binary ? LONG_CALL_LIMIT_MS : CALL_LIMIT_MS, ...options });
    } catch (failure) {
      throw failure instanceof HttpFailure && isTurnedAway(failure) ? new TurnedAway(failure) : failure;
    }
  }

  /** The time limit holds until the whole body has come. */
  private exchange(path: string, options: RequestOptions & { limit: number }, request?: RequestInit): Promise<unknown> {
    const { otherServer, binary } = options;
    const url = (otherServer ?? this.odoo_server).replace(/\/+$/, '') + path;
    const sent: RequestInit = {
      ...request,
      headers: this.buildHeaders(options),
      ...(otherServer && { credentials: 'omit' }),
    };
    return inTime({ ...options, url }, async (signal) => {
      const response = await fetch(url, { ...sent, signal }).catch(failedLine(url));
      if (!response.ok)
        throw new HttpFailure(response.status, response.statusText, url, await response.text().catch(() => ''));
      return binary ? readFile(response) : readJson(response);
    });
  }

  private buildHeaders({ headers = JSON_POST, otherServer, sessionId }: RequestOptions): Record<string, string> {
    return {
      ...headers,
      'X-Openerp-Session-Id': otherServer ? '' : (sessionId ?? this.cookies.get_sessionId()),
      'X-Openerp': '10',
      ...(this.http_auth && !otherServer && { Authorization: `Basic ${btoa(this.http_auth)}` }),
    };
  }
}

/** Keyword arguments of a model method; the session's context is merged over the caller's. */
export interface Kwargs {
  context?: Record<string, unknown>;
  [name: string]: unknown;
}

function storedContext(): UserContext {
  return parseJson<UserContext>(deviceStore.get(STORAGE_KEY_USER_CONTEXT)) ?? { lang: 'en_US' };
}

const buildRequest = (params: unknown) =>
  JSON.stringify({ jsonrpc: '2.0', method: 'call', params: typeof params === 'function' ? params() : params });

const asBody = (params: unknown) =>
  params instanceof URLSearchParams || typeof params === 'string' ? params : JSON.stringify(params);

/** No answer came, or the line broke while it was on its way. */
function failedLine(url: string): (error: unknown) => never {
  return (error) => {
    throw new HttpFailure(0, 'Unknown Error', url, error);
  };
}

/** A page in its place is the server's way to say that there is none. */
async function readFile(response: Response): Promise<Blob> {
  const file = await response.blob().catch(failedLine(response.url));
  if (!file.type.startsWith('text/html')) return file;
  throw new HttpFailure(response.status, response.statusText, response.url, await file.text());
}

async function readJson(response: Response): Promise<unknown> {
  const text = await response.text().catch(failedLine(response.url));
  try {
    return JSON.parse(text) as unknown;
  } catch {
    throw new HttpFailure(response.status, response.statusText, response.url, text);
  }
}

/** The result of a JSON-RPC reply; forms are answered with bare JSON, which comes back whole. */
function handleOdooErrors(reply: Reply): unknown {
  const inner = reply?.status && reply.data ? (JSON.parse(reply.data as string) as Reply) : reply;
  if (inner?.error) throw toOdooError(inner.error);
  if (inner?.data) return (JSON.parse(inner.data as string) as Reply).result;
  return inner?.jsonrpc ? inner.result : inner?.result || inner;
}
