/*
 * Maps the addresses of the directory to pages that are loaded when first visited. A small helper
 * builds the routes of a kind: 'group' under 'groups' yields group-view/:id, group-add and
 * group-edit/:id, where adding and editing open the same form. Kinds without a form, such as
 * professionals, get the view alone. The own profile is written out by hand, because its view
 * takes no id.
 */
import type { Route, Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/**
 * Borrowed from the router's own type, so the helper accepts whatever a route may load.
 */
type Screen = Route['loadComponent'];

/** A kind of record has its profile and, where members publish it, a form at two addresses. */
const screens = (kind: string, profile: Screen, form?: Screen): Routes => [
  { path: `${kind}-view/:id`, loadComponent: profile },
  ...(form ? [`${kind}-add`, `${kind}-edit/:id`].map((path) => ({ path, loadComponent: form })) : []),
];
/**
 * The three group forms live in one module. Whichever is opened first loads it, and the other two
 * then reuse it, since a module is loaded once.
 */
const groupForms = () => import('./group-edit/group-edit.pages');

/** The directory's profiles, and the forms that publish or change one. */
export const profileRoutes: Routes = [
  {
    path: 'business',
    children: screens(
      'business',
      () => import('./business-view/business-view.page').then((m) => m.BusinessViewPage),
      () => groupForms().then((m) => m.BusinessEditPage),
    ),
  },
  {
    path: 'groups',
    children: screens(
      'group',
      () => import('./group-view/group-view.page').then((m) => m.GroupViewPage),
      () => groupForms().then((m) => m.GroupEditPage),
    ),
  },
  {
    path: 'organizations',
    children: screens(
      'organization',
      () => import('./organization-view/organization-view.page').then((m) => m.OrganizationViewPage),
      () => groupForms().then((m) => m.OrganizationEditPage),
    ),
  },
  {
    path: 'services',
    children: screens(
      'service',
      () => import('./service-view/service-view.page').then((m) => m.ServiceViewPage),
      () => import('./service-edit/service-edit.page').then((m) => m.ServiceEditPage),
    ),
  },
  {
    path: 'professionals',
    children: screens('professional', () =>
      import('./professional-view/professional-view.page').then((m) => m.ProfessionalViewPage),
    ),
  },
  {
    path: 'community',
    children: screens('community', () =>
      import('./community-view/community-view.page').then((m) => m.CommunityViewPage),
    ),
  },
  {
    path: 'profile',
    children: [
      startsAt('profile-view'),
      {
        path: 'profile-view',
        // No id here: the page finds the signed-in user's record itself.
        loadComponent: () => import('./profile-view/profile-view.page').then((m) => m.ProfileViewPage),
      },
      {
        path: 'profile-edit/:id',
        // The id is a partner's and has to be the user's own; the page sends others to the own
        // profile.
        loadComponent: () => import('./profile-edit/profile-edit.page').then((m) => m.ProfileEditPage),
      },
    ],
  },
];
