/*
 * Maps the paths for leads and opportunities to pages that are imported only when their route is
 * opened. The spelling 'opportunitys' is part of the address and has to match the links to it,
 * such as the tile in the sales dashboard.
 */
import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/**
 * Adding and editing share this loader; the two paths differ only in the id.
 */
const leadForm = () => import('./lead-edit/lead-edit.page').then((m) => m.LeadEditPage);
const opportunityForm = () => import('./opportunity-edit/opportunity-edit.page').then((m) => m.OpportunityEditPage);

/** Below "/app/sales": its menu, leads and opportunities. */
export const pipelineRoutes: Routes = [
  startsAt('dashboard'),
  {
    path: 'dashboard',
    loadComponent: () => import('./sales-dashboard/sales-dashboard.page').then((m) => m.SalesDashboardPage),
  },
  { path: 'leads', loadComponent: () => import('./lead-list/lead-list.page').then((m) => m.LeadListPage) },
  { path: 'lead-view/:id', loadComponent: () => import('./lead-view/lead-view.page').then((m) => m.LeadViewPage) },
  { path: 'lead-add', loadComponent: leadForm },
  { path: 'lead-edit/:id', loadComponent: leadForm },
  {
    path: 'opportunitys',
    loadComponent: () => import('./opportunity-list/opportunity-list.page').then((m) => m.OpportunityListPage),
  },
  {
    path: 'opportunity-view/:id',
    loadComponent: () => import('./opportunity-view/opportunity-view.page').then((m) => m.OpportunityViewPage),
  },
  { path: 'opportunity-add', loadComponent: opportunityForm },
  { path: 'opportunity-edit/:id', loadComponent: opportunityForm },
];
