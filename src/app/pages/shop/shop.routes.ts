import { inject } from '@angular/core';
import { type CanActivateFn, Router, type Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';
import { CONFIG_PAGE_BACKEND_START } from '../../../config';

/** Some screens are nothing without the data that their opener hands over: a reload opens the start page instead. */
const handedOver: CanActivateFn = () => {
  const router = inject(Router);
  return 'data' in (router.currentNavigation()?.extras.state ?? {}) || router.parseUrl(CONFIG_PAGE_BACKEND_START);
};

/** Cart, checkout, and the message to an owner. */
export const shopRoutes: Routes = [
  {
    path: 'shopping-cart',
    loadComponent: () => import('./shopping-cart/shopping-cart.page').then((m) => m.ShoppingCartPage),
  },
  {
    path: 'onepage',
    children: [
      startsAt('onepage'),
      {
        path: 'onepage',
        loadComponent: () => import('./onepage/onepage.page').then((m) => m.OnepagePage),
        canActivate: [handedOver],
      },
      {
        path: 'onepage-confirmation',
        loadComponent: () =>
          import('./onepage-confirmation/onepage-confirmation.page').then((m) => m.OnepageConfirmationPage),
        canActivate: [handedOver],
      },
    ],
  },
  {
    path: 'contact-information',
    loadComponent: () => import('./contact-information/contact-information.page').then((m) => m.ContactInformationPage),
    canActivate: [handedOver],
  },
];
