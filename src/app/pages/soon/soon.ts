import type { Routes } from '@angular/router';

const loadComponent = () => import('./coming-soon.page').then((m) => m.ComingSoonPage);

/** Addresses whose screens are still to be built. */
export const soon = (...paths: string[]): Routes => paths.map((path) => ({ path, loadComponent }));
