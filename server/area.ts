import type { Route } from './http/routes.ts';
import type { Declaration } from './orm/declaration.ts';

/** One area of the server: what it says of its models, and its endpoints. */
export interface Area {
  models?: Record<string, Declaration>;
  routes?: Route[];
}
