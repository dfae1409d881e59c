import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { AuthGuardService } from '@core/session/auth-guard.service';
import { CONFIG_PAGE_BACKEND_START } from '../config';
import { LoginPage } from './pages/account/login/login.page';
import { trialRoutes } from './pages/trial/trial.routes';

const comingSoon = () => import('./pages/soon/coming-soon.page').then((m) => m.ComingSoonPage);

export const routes: Routes = [
  { path: 'login', component: LoginPage },
  {
    path: '',
    canActivate: [() => inject(AuthGuardService).canActivate()],
    loadChildren: () => import('./area.routes').then((m) => m.areaRoutes),
  },
  { path: 'config', loadComponent: comingSoon },
  { path: 'terms', loadComponent: comingSoon },
  { path: 'reset-password', loadComponent: comingSoon },
  { path: 'trial', children: trialRoutes },
  {
    // An unknown address leaves the screen as it is; a cold start on one goes home.
    path: '**',
    children: [],
    canActivate: [() => (inject(Router).navigated ? false : inject(Router).parseUrl(CONFIG_PAGE_BACKEND_START))],
  },
];
