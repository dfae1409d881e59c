import type { Routes } from '@angular/router';

/** Takes the place of the trial pages in a production build. */
export const trialRoutes: Routes = [];
