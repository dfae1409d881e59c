import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** Cart, checkout, and the message to an owner. */
export const shopRoutes: Routes = [
  { path: 'onepage', children: [startsAt('onepage'), ...guarded(...soon('onepage')), ...soon('onepage-confirmation')] },
  ...guarded(...soon('shopping-cart', 'contact-information')),
];
