import { inject, Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { CONFIG_CLEAN_DATA, CONFIG_MINIMUM_ALLOWED_VERSION } from '../../../config';
import { DatabaseTool } from '../database/database-tool';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { Changes } from './changes';
import { Kwargs, OdooRPCService, SearchReadReply, SignInReply, UserContext } from './odoo-rpc.service';
import { ReadableFields } from './readable-fields';
import { isSaved } from './results';
import type { Domain, FieldList } from './types';

const FORM_POST = { 'Content-Type': 'application/x-www-form-urlencoded', Accept: 'application/json' };
const PAGE_GET = {
  'Content-Type': '*/*',
  Accept: 'text/html,application/xhtml+xml,application/xml;q=0.9,image/webp,image/apng,*/*;q=0.8',
};
const FILE_GET = { 'Content-Type': '*/*' };

/**
 * The one object through which screens, data services and tools reach the server.
 * Everything rejects with an `OdooError` or an `HttpFailure`. A method without a result gives undefined and has
 * succeeded; ask `isSaved` after a write or a create.
 */
@Injectable({ providedIn: 'root' })
export class OdooProvider {
  private readonly rpc = inject(OdooRPCService);
  private readonly settings = inject(LocalConfigProvider);
  private readonly changes = inject(Changes);

  private readonly renewals = new Subject<SignInReply>();
  /** A call has signed the stored account in anew, since the session had ended or there was none. */
  readonly renewed = this.renewals.asObservable();
  private readonly refusals = new Subject<void>();
  /** An ended session couldn't be followed by another: the stored account isn't let in any more. */
  readonly accountRefused = this.refusals.asObservable();
  /** What the server has to say against a value that it takes, or takes out. */
  readonly warnings = new Subject<{ title: string; message: string }>();

  private readonly readable = new ReadableFields();

  constructor() {
    this.rpc.init({
      odoo_server: this.settings.getServer(),
      storedAccount: () => this.storedAccount(),
      accountRefused: () => this.refusals.next(),
      renewed: (reply) => this.renewals.next(reply),
    });
  }

  /** Aborted at the next sign-in or sign-out. What was begun before must change nothing afterwards: see `endWith`. */
  get session(): AbortSignal {
    return this.rpc.session;
  }

  setOdooServer(address: string): void {
    this.rpc.setOdooServer(address);
  }

  login(login: string, password: string, version?: string, isRetry?: boolean): Promise<SignInReply> {
    return this.rpc.login(login, password, version, isRetry);
  }

  /** Rejects where a server doesn't let the account in. Changes nothing here. */
  proveAccount(server: string, login: string, password: string, version?: string): Promise<void> {
    return this.rpc.proveAccount(server, login, password, version);
  }

  /** Ends the session on the server, and empties the local database. Never rejects; `signal` gives it up. */
  destroySession(signal: AbortSignal): Promise<void> {
    if (CONFIG_CLEAN_DATA) void DatabaseTool.cleanData();
    return this.rpc.destroySession(signal);
  }

  /** Signs out on the device alone; whatever still needs the session or the user record goes before. */
  logout(): void {
    void this.settings.setPass('');
    if (CONFIG_CLEAN_DATA) void DatabaseTool.cleanData();
    this.rpc.logout();
  }

  getContext(): UserContext {
    return this.rpc.getContext();
  }

  setContextLang(code: string): void {
    this.rpc.setContextLang(code);
  }

  /** 1 when the user now works for the company, 0 when the server refused. What the former one left here goes. */
  async setCompany(uid: number, companyId: number, cleanData = CONFIG_CLEAN_DATA): Promise<0 | 1> {
    try {
      if (!isSaved(await this.callCreate('res.users', 'write', [[uid], { company_id: companyId }]))) return 0;
      await this.callCreate('res.users', 'preference_save', [[uid]]);
    } catch {
      return 0;
    }
    if (cleanData) void DatabaseTool.cleanDataNoUser();
    return 1;
  }

  call<T = unknown>(model: string, method: string, args: unknown[], kwargs?: Kwargs, asAdmin?: boolean): Promise<T> {
    const ask = (args: unknown[]) =>
      this.told({ model, method, args }, false, this.rpc.call(model, method, args, kwargs, asAdmin)) as Promise<T>;
    const [ids, fields] = args;
    if (method !== 'read' || !fields || asAdmin) return ask(args);
    return this.readable.read(this.session, model, fields as FieldList, (readable) => ask([ids, readable]));
  }

  /** A call that needs no signed-in user: names of countries and of their states. */
  callPublic<T = unknown>(
    model: string,
    method: string,
    args: unknown[],
    kwargs?: Kwargs,
    asAdmin?: boolean,
  ): Promise<T> {
    return this.rpc.callPublic(model, method, args, kwargs, asAdmin) as Promise<T>;
  }

  /** A call that carries only the context which its caller puts into `kwargs`; `limit` is its time in ms. */
  callPlain<T = unknown>(
    model: string,
    method: string,
    args: unknown[],
    kwargs: Kwargs = {},
    limit?: number,
  ): Promise<T> {
    return this.sendRequest('/web/dataset/call_kw', { model, method, args, kwargs }, limit);
  }

  /** The same as `call`. */
  callCreate<T = unknown>(
    model: string,
    method: string,
    args: unknown[],
    kwargs?: Kwargs,
    asAdmin?: boolean,
  ): Promise<T> {
    return this.call<T>(model, method, args, kwargs, asAdmin);
  }

  /** `tz` is the zone whose days and months are the groups; it is the session's when missing. */
  readGroup4List<T = Record<string, unknown>>(
    model: string,
    args: unknown[],
    kwargs: Kwargs = {},
    tz?: string,
  ): Promise<T[]> {
    const context = { ...kwargs.context, ...this.getContext(), ...(tz && { tz }) };
    return this.callPlain<T[]>(model, 'read_group', args, { ...kwargs, context });
  }

  /** The new record's id; ask `isSaved`. */
  objectSave(model: string, data: object, kwargs?: Kwargs): Promise<unknown> {
    return this.call(model, 'create', [data], kwargs);
  }

  /** True when written; ask `isSaved`. */
  objectupdate(model: string, id: number, data: object): Promise<unknown> {
    return this.call(model, 'write', [[id], data]);
  }

  searchRead<T = Record<string, unknown>>(
    model: string,
    domain: Domain,
    fields: FieldList,
    limit: number,
    asAdmin?: boolean,
  ): Promise<SearchReadReply<T>> {
    return this.rpc.searchRead(model, domain, fields, limit, asAdmin) as Promise<SearchReadReply<T>>;
  }

  /** One page of a list; `length` of the reply is the number of all matching records. `tz` as above. */
  searchRead4List<T = Record<string, unknown>>(
    model: string,
    domain: Domain,
    fields: FieldList,
    context: Record<string, unknown> = {},
    sort = '',
    offset = 0,
    limit = 0,
    tz?: string,
  ): Promise<SearchReadReply<T>> {
    const merged = () => ({ ...context, ...this.getContext(), ...(tz && { tz }) });
    return this.readable.read(this.session, model, fields, (fields) => {
      const params = () => ({ model, domain, fields, sort, offset, limit, context: merged() });
      return this.rpc.sendRequest('/web/dataset/search_read', params) as Promise<SearchReadReply<T>>;
    });
  }

  /** The id behind an XML id; false where the server knows none. */
  getXmlId(xmlId: string): Promise<number | false> {
    return this.callPlain('ir.model.data', 'xmlid_to_res_id', [xmlId]);
  }

  /** A JSON-RPC post that carries only the context its caller puts into `params`; `limit` is its time in ms. */
  sendRequest<T = unknown>(path: string, params: object, limit?: number): Promise<T> {
    const isButton = path === '/web/dataset/call_button';
    return this.told(params, isButton, this.rpc.sendRequest(path, params, { limit })) as Promise<T>;
  }

  /** The same as a stream of one answer: it fails after `limit` ms, and leaving it gives the request up. */
  sendRequestObservable<T = unknown>(path: string, params: object, limit: number): Observable<T> {
    return new Observable<T>((subscriber) => {
      const given = new AbortController();
      this.rpc.sendRequest(path, params, { signal: given.signal, limit }).then(
        (answer) => {
          subscriber.next(answer as T);
          subscriber.complete();
        },
        (failure) => subscriber.error(failure),
      );
      return () => given.abort();
    });
  }

  /** A form post. */
  sendRequestNormal<T = unknown>(path: string, body: URLSearchParams | object): Promise<T> {
    return this.rpc.sendRequest(path, body, { headers: FORM_POST, asGiven: true }) as Promise<T>;
  }

  sendRequestGetNormal<T = unknown>(path: string): Promise<T> {
    return this.rpc.sendRequest(path, null, { method: 'get', headers: PAGE_GET }) as Promise<T>;
  }

  sendRequestGetChangeWebsiteLang(path: string, code: string): Promise<unknown> {
    return this.sendRequestGetNormal(`${path}${code}?r=%2F`);
  }

  /** A file with its media type. */
  sendRequestGet(path: string): Promise<Blob> {
    return this.rpc.sendRequest(path, null, { method: 'get', headers: FILE_GET, binary: true }) as Promise<Blob>;
  }

  private async told(sent: object, isButton: boolean, answering: Promise<unknown>): Promise<unknown> {
    const answer = await answering;
    this.changes.tellOf(sent, isButton, answer);
    return answer;
  }

  private storedAccount() {
    const password = this.settings.getPass();
    if (!password) return undefined;
    return { login: this.settings.getUser(), password, version: CONFIG_MINIMUM_ALLOWED_VERSION };
  }
}
