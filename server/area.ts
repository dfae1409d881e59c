import type { Route } from './http/routes.ts';
import type { Declaration } from './orm/declaration.ts';
import type { Env } from './orm/env.ts';

/** One area of the server: what it says of its models, and its endpoints. */
export interface Area {
  models?: Record<string, Declaration>;
  routes?: Route[];
  /** Adds to the sample data what follows from it by the area's own rules. */
  completeSamples?(env: Env): void;
}
