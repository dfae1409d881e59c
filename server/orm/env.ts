import type { Application } from '../application.ts';
import { NotFoundError } from './errors.ts';
import { Model } from './model.ts';
import type { Rec } from './record.ts';
import { toId, type Values } from './values.ts';

export type Language = 'es' | 'en' | 'zh';
/** A text in each language of the app. */
export type Words = Record<Language, string>;

/** What a request may see and do: the session's user, the language, and the models as that user meets them. */
export class Env {
  readonly app: Application;
  /** 0 for somebody who isn't signed in. */
  readonly uid: number;
  readonly context: Values;
  /** The server itself acts here: no right is asked for. */
  readonly trusted: boolean;
  private readonly models = new Map<string, Model>();
  private groups: Set<string> | undefined;

  constructor(app: Application, uid: number, context: Values = {}, trusted = false) {
    this.app = app;
    this.uid = uid;
    this.context = context;
    this.trusted = trusted;
  }

  /** The same request, for what the server does on the user's behalf. */
  trust(): Env {
    return new Env(this.app, this.uid, this.context, true);
  }

  model(name: string): Model {
    let model = this.models.get(name);
    if (!model) {
      const declaration = this.app.models.get(name);
      if (!declaration) throw new NotFoundError(`The model ${name} does not exist.`);
      this.models.set(name, (model = new Model(this, name, declaration)));
    }
    return model;
  }

  record(model: string, id: number): Rec | undefined {
    return this.model(model).browse([id])[0];
  }

  /** The session's user. */
  get user(): Rec | undefined {
    return this.record('res.users', this.uid);
  }

  get partnerId(): number {
    return toId(this.user?.get('partner_id')) ?? 0;
  }

  /** The server's code of the language in which texts and names are told. */
  get lang(): string {
    const wanted = this.context['lang'] || this.app.store.table('res.users').get(this.uid)?.['lang'];
    return typeof wanted === 'string' ? wanted : 'en_US';
  }

  get language(): Language {
    const short = this.lang.slice(0, 2);
    return short === 'es' || short === 'zh' ? short : 'en';
  }

  get timeZone(): string {
    return String(this.context['tz'] || this.app.store.table('res.users').get(this.uid)?.['tz'] || 'UTC');
  }

  say(words: Words): string {
    return words[this.language];
  }

  /** Whether the session's user holds one of the security groups, given by XML id. */
  holds(...groups: string[]): boolean {
    this.groups ??= new Set(this.user?.many('groups_id').map((group) => group.text('xml_id')));
    return groups.some((group) => this.groups?.has(group));
  }
}
