import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** Below "/app/sales": its menu, leads and opportunities. */
export const pipelineRoutes: Routes = [
  startsAt('dashboard'),
  ...soon(
    'dashboard',
    'leads',
    'lead-view/:id',
    'lead-add',
    'lead-edit/:id',
    'opportunitys',
    'opportunity-view/:id',
    'opportunity-add',
    'opportunity-edit/:id',
  ),
];
