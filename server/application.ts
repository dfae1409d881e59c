/*
 * Keeps one server's data, sessions and mails in memory, and hands out the `Env` through which a
 * user's calls reach them. The constructor merges the areas' models before it calls `restore`,
 * which needs them to load the samples. `restore` can run again later: it refills the same store
 * instead of making a new one.
 */
import type { Area } from './area.ts';
import { Bus } from './base/bus.ts';
import { Mails } from './base/mails.ts';
import { Pictures } from './base/pictures.ts';
import type { Route } from './http/routes.ts';
import { Sessions } from './http/sessions.ts';
import { collect, type Complete } from './orm/declaration.ts';
import { Env } from './orm/env.ts';
import { loadSamples } from './orm/samples.ts';
import { Store } from './orm/store.ts';
import type { Values } from './orm/values.ts';

const ADMIN = 1;

export interface Settings {
  /** How long a poll is held when nothing happens. */
  pollSeconds: number;
}

/** One running server with its data, all in memory. */
export class Application {
  readonly settings: Settings;
  readonly models: Map<string, Complete>;
  readonly routes: Route[];
  readonly store = new Store();
  readonly sessions = new Sessions();
  readonly pictures = new Pictures();
  readonly bus = new Bus();
  readonly mails = new Mails();
  private readonly areas: Area[];

  constructor(settings: Settings, areas: Area[]) {
    this.settings = settings;
    this.areas = areas;
    this.models = collect(areas.map((area) => area.models ?? {}));
    this.routes = areas.flatMap((area) => area.routes ?? []);
    this.restore();
  }

  /** Puts the sample data back as it was; sessions live on. */
  restore(): void {
    this.store.clear();
    loadSamples(this.store, this.models);
    // Runs once all samples are loaded, area by area in their order, as user 1 with `trust()`.
    for (const area of this.areas) area.completeSamples?.(this.env(ADMIN).trust());
    // Empties the array in place, and last, so that mails sent while completing the samples go
    // too.
    this.mails.sent.length = 0;
  }

  env(uid: number, context?: Values): Env {
    return new Env(this, uid, context);
  }
}
