import type { Route, Routes } from '@angular/router';
import { signedIn } from '@core/session/auth-guard.service';
import { TabsPage } from './pages/tabs/tabs.page';

const comingSoon = () => import('./pages/soon/coming-soon.page').then((m) => m.ComingSoonPage);

/** Addresses whose screens are still to be built. */
const soon = (...paths: string[]): Routes => paths.map((path) => ({ path, loadComponent: comingSoon }));

/** A bare area address leads on to the area's first screen. */
const startsAt = (redirectTo: string): Route => ({ path: '', pathMatch: 'full', redirectTo });

/** A first screen that asks again whether someone is signed in. */
const guarded = (...routes: Routes): Routes => routes.map((route) => ({ ...route, canActivate: [signedIn] }));

/** Every address under "/app/". */
export const areaRoutes: Routes = [
  {
    path: 'app',
    component: TabsPage,
    children: [
      { path: 'home', children: soon('') },
      { path: 'search', loadComponent: () => import('./pages/search/search.page').then((m) => m.SearchPage) },
      {
        path: 'organizations',
        children: [
          startsAt('organizations'),
          ...guarded(...soon('organizations')),
          ...soon('organization-view/:id', 'organization-add', 'organization-edit/:id'),
        ],
      },
      {
        path: 'genericgroups',
        children: soon('genericgroup-view/:id', 'genericgroup-edit/:id', 'my-genericgroups', 'my-genericgroups-config'),
      },
      {
        path: 'groups',
        children: [
          startsAt('groups'),
          ...guarded(...soon('groups')),
          ...soon('group-view/:id', 'group-add', 'group-edit/:id'),
        ],
      },
      {
        path: 'business',
        children: [
          startsAt('business'),
          ...guarded(...soon('business')),
          ...soon('business-view/:id', 'business-add', 'business-edit/:id'),
        ],
      },
      {
        path: 'services',
        children: [
          startsAt('services'),
          ...guarded(...soon('services')),
          ...soon('service-view/:id', 'service-add', 'service-edit/:id'),
        ],
      },
      {
        path: 'professionals',
        children: [startsAt('professionals'), ...guarded(...soon('professionals')), ...soon('professional-view/:id')],
      },
      { path: 'profile', children: [startsAt('profile-view'), ...soon('profile-view', 'profile-edit/:id')] },
      {
        path: 'onepage',
        children: [startsAt('onepage'), ...guarded(...soon('onepage')), ...soon('onepage-confirmation')],
      },
      ...guarded(
        {
          path: 'sales',
          children: [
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
              'meetings',
              'quotations',
              'quotation-view/:id',
              'quotation-add',
              'quotation-edit/:id',
              'invoices',
              'invoice-view/:id',
              'clients',
              'client-view/:id',
              'partners',
              'partner-view/:id',
              'payments',
              'payment-view/:id',
              'payment-add',
              'payment-edit/:id',
              'products',
              'product-view/:id',
            ),
          ],
        },
        {
          path: 'purchases',
          children: [
            startsAt('dashboard'),
            ...soon(
              'dashboard',
              'quotations',
              'quotation-view/:id',
              'quotation-add',
              'quotation-edit/:id',
              'orders',
              'order-view/:id',
              'order-add',
              'order-edit/:id',
              'products',
              'product-view/:id',
              'invoices',
              'invoice-view/:id',
              'payments',
              'payment-view/:id',
              'payment-add',
              'payment-edit/:id',
            ),
          ],
        },
        {
          path: 'accounting',
          children: [
            startsAt('dashboard'),
            ...soon(
              'dashboard',
              'sales',
              'purchases',
              'reports',
              'report-general-ledger',
              'report-trial-balance',
              'report-balance-sheet',
              'report-profit-and-loss',
              'report-financial',
            ),
            {
              path: '',
              loadChildren: () => import('./pages/accounting/accounting.routes').then((m) => m.accountingRoutes),
            },
          ],
        },
        {
          path: 'projects',
          children: [
            ...soon('task-view/:id', 'task-add', 'task-edit/:id'),
            { path: '', loadChildren: () => import('./pages/projects/projects.routes').then((m) => m.projectRoutes) },
          ],
        },
        {
          path: 'events',
          children: [startsAt('events'), ...soon('events', 'event-view/:id', 'event-add', 'event-edit/:id')],
        },
        { path: 'my-events', children: [startsAt('my-events'), ...soon('my-events', 'my-event-view/:id')] },
        { path: 'wall', loadChildren: () => import('./pages/wall/wall.routes').then((m) => m.wallRoutes) },
        { path: 'my-account', children: [startsAt('/'), ...soon('my-network-orders-offer-view/:id')] },
        {
          path: 'network-orders',
          children: [
            startsAt('network-orders'),
            ...soon('network-orders', 'network-order-view/:id', 'network-order-add'),
          ],
        },
        { path: 'community', children: [startsAt('community'), ...soon('community', 'community-view/:id')] },
        {
          path: 'chat',
          children: [
            startsAt('communication-messenger'),
            ...soon('communication-messenger', 'communication-messenger-view/:id', 'communication-messenger-add'),
          ],
        },
        {
          path: 'todo',
          children: [
            startsAt('task'),
            ...soon(
              'task',
              'task/:update',
              'task-edit',
              'task-edit/:id',
              'task-right-menu',
              'task-left-menu',
              'review-edit',
              'review-edit/:id',
              'notebook-edit',
              'notebook-edit/:id',
              'task-view/:id',
              'review-view/:id',
              'notebook-view/:id',
            ),
          ],
        },
        {
          path: 'helpdesks',
          children: [
            startsAt('helpdesks'),
            ...soon(
              'helpdesks',
              'helpdesk-view/:id',
              'helpdesk-add',
              'helpdesk-edit/:id',
              'tickets/:pid',
              'ticket-view/:id',
              'ticket-add',
              'ticket-edit/:id',
            ),
          ],
        },
        ...soon('create', 'contact-information', 'shopping-cart'),
        { path: 'config', loadComponent: () => import('./pages/account/config/config.page').then((m) => m.ConfigPage) },
        { path: 'info', loadComponent: () => import('./pages/account/info/info.page').then((m) => m.InfoPage) },
      ),
      ...soon('notifications'),
    ],
  },
];
