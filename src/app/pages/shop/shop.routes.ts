import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';

/** Cart, checkout, and the message to an owner. */
export const shopRoutes: Routes = guarded(
  {
    path: 'shopping-cart',
    loadComponent: () => import('./shopping-cart/shopping-cart.page').then((m) => m.ShoppingCartPage),
  },
  {
    path: 'onepage',
    children: [
      startsAt('onepage'),
      ...guarded({ path: 'onepage', loadComponent: () => import('./onepage/onepage.page').then((m) => m.OnepagePage) }),
      {
        path: 'onepage-confirmation',
        loadComponent: () =>
          import('./onepage-confirmation/onepage-confirmation.page').then((m) => m.OnepageConfirmationPage),
      },
    ],
  },
  {
    path: 'contact-information',
    loadComponent: () => import('./contact-information/contact-information.page').then((m) => m.ContactInformationPage),
  },
);
