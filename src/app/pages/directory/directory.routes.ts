import type { Route, Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/** A list has its area's word twice: "/app/groups/groups". */
const list = (path: string, loadComponent: Route['loadComponent']): Route => ({
  path,
  children: [startsAt(path), { path, loadComponent }],
});

/** The directory's lists, the publish hub and the home screen; the tabs' screens are fetched first. */
export const directoryRoutes: Routes = [
  list('business', () => import('./business-list/business-list.page').then((m) => m.BusinessListPage)),
  list('groups', () => import('./group-list/group-list.page').then((m) => m.GroupListPage)),
  list('services', () => import('./service-list/service-list.page').then((m) => m.ServiceListPage)),
  list('professionals', () => import('./professional-list/professional-list.page').then((m) => m.ProfessionalListPage)),
  { path: 'create', loadComponent: () => import('./create/create.page').then((m) => m.CreatePage) },
  list('organizations', () => import('./organization-list/organization-list.page').then((m) => m.OrganizationListPage)),
  list('community', () => import('./community-list/community-list.page').then((m) => m.CommunityListPage)),
  { path: 'home', loadComponent: () => import('./home/home.page').then((m) => m.HomePage) },
];
