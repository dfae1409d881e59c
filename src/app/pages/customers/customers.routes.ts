import type { Routes } from '@angular/router';
import { soon } from '../soon/soon';

/** Below "/app/sales": customers, vendors and meetings. */
export const customerRoutes: Routes = [
  ...soon('clients', 'client-view/:id', 'partners', 'partner-view/:id', 'meetings'),
];
