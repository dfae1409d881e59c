import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** The directory's lists, the publish hub and the home screen. */
export const directoryRoutes: Routes = [
  { path: 'business', children: [startsAt('business'), ...guarded(...soon('business'))] },
  { path: 'groups', children: [startsAt('groups'), ...guarded(...soon('groups'))] },
  { path: 'organizations', children: [startsAt('organizations'), ...guarded(...soon('organizations'))] },
  { path: 'services', children: [startsAt('services'), ...guarded(...soon('services'))] },
  { path: 'professionals', children: [startsAt('professionals'), ...guarded(...soon('professionals'))] },
  { path: 'community', children: [startsAt('community'), ...guarded(...soon('community'))] },
  ...guarded(...soon('create')),
  ...soon('home'),
];
