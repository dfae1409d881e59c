import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { signedIn } from '@core/session/auth-guard.service';
import { CONFIG_PAGE_BACKEND_START } from '../config';
import { LoginPage } from './pages/account/login/login.page';
import { trialRoutes } from './pages/trial/trial.routes';

export const routes: Routes = [
  { path: 'login', component: LoginPage },
  {
    path: '',
    canActivate: [signedIn],
    loadChildren: () => import('./area.routes').then((m) => m.areaRoutes),
  },
  { path: 'config', loadComponent: () => import('./pages/account/config/config.page').then((m) => m.ConfigPage) },
  { path: 'terms', loadComponent: () => import('./pages/account/term/term.page').then((m) => m.TermPage) },
  {
    path: 'reset-password',
    loadComponent: () => import('./pages/account/reset-password/reset-password.page').then((m) => m.ResetPasswordPage),
  },
  { path: 'trial', children: trialRoutes },
  {
    // An unknown address leaves the screen as it is; a cold start on one goes home.
    path: '**',
    children: [],
    canActivate: [() => (inject(Router).navigated ? false : inject(Router).parseUrl(CONFIG_PAGE_BACKEND_START))],
  },
];
