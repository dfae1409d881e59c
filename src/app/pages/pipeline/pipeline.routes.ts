import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** Below "/app/sales": its menu, leads and opportunities. */
export const pipelineRoutes: Routes = [
  startsAt('dashboard'),
  ...guarded({
    path: 'dashboard',
    loadComponent: () => import('./sales-dashboard/sales-dashboard.page').then((m) => m.SalesDashboardPage),
  }),
  { path: 'leads', loadComponent: () => import('./lead-list/lead-list.page').then((m) => m.LeadListPage) },
  { path: 'lead-view/:id', loadComponent: () => import('./lead-view/lead-view.page').then((m) => m.LeadViewPage) },
  ...soon('lead-add', 'lead-edit/:id'),
  {
    path: 'opportunitys',
    loadComponent: () => import('./opportunity-list/opportunity-list.page').then((m) => m.OpportunityListPage),
  },
  {
    path: 'opportunity-view/:id',
    loadComponent: () => import('./opportunity-view/opportunity-view.page').then((m) => m.OpportunityViewPage),
  },
  ...soon('opportunity-add', 'opportunity-edit/:id'),
];
