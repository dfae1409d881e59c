import { inject } from '@angular/core';
import { type ActivatedRouteSnapshot, type CanActivateFn, Router, type Routes } from '@angular/router';
import { signedIn, signedOut } from '@core/session/auth-guard';
import { CONFIG_PAGE_BACKEND_START, CONFIG_PAGE_LOGIN } from '../config';
import { LoginPage } from './pages/account/login/login.page';

/** An address without a screen leaves the shown one as it is; a cold start on one goes home. */
const noScreen = () => (inject(Router).navigated ? false : inject(Router).parseUrl(CONFIG_PAGE_BACKEND_START));

const lastOf = (route: ActivatedRouteSnapshot): ActivatedRouteSnapshot =>
  route.firstChild ? lastOf(route.firstChild) : route;

/** The router also takes an address that ends at an area, such as "/app", and would show an empty frame. */
const endsAtScreen: CanActivateFn = (route) => {
  const { children, loadChildren } = lastOf(route).routeConfig ?? {};
  return children || loadChildren ? noScreen() : true;
};

export const routes: Routes = [
  { path: 'login', component: LoginPage, canActivate: [signedOut] },
  {
    path: '',
    canActivate: [signedIn, endsAtScreen],
    runGuardsAndResolvers: 'always',
    loadChildren: () => import('./area.routes').then((m) => m.areaRoutes),
  },
  { path: 'config', loadComponent: () => import('./pages/account/config/config.page').then((m) => m.ConfigPage) },
  { path: 'terms', loadComponent: () => import('./pages/account/term/term.page').then((m) => m.TermPage) },
  {
    path: 'reset-password',
    loadComponent: () => import('./pages/account/reset-password/reset-password.page').then((m) => m.ResetPasswordPage),
    data: { before: CONFIG_PAGE_LOGIN },
  },
  { path: '**', children: [], canActivate: [noScreen] },
];
