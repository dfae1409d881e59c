import type { Routes } from '@angular/router';
import { guarded, startsAt } from '@core/navigation/routes';
import { soon } from '../soon/soon';

/** The directory's profiles, and the forms that publish or change one. */
export const profileRoutes: Routes = [
  { path: 'business', children: [...soon('business-view/:id', 'business-add', 'business-edit/:id')] },
  { path: 'groups', children: [...soon('group-view/:id', 'group-add', 'group-edit/:id')] },
  { path: 'organizations', children: [...soon('organization-view/:id', 'organization-add', 'organization-edit/:id')] },
  { path: 'services', children: [...soon('service-view/:id', 'service-add', 'service-edit/:id')] },
  { path: 'professionals', children: [...soon('professional-view/:id')] },
  ...guarded({ path: 'community', children: [...soon('community-view/:id')] }),
  { path: 'profile', children: [startsAt('profile-view'), ...soon('profile-view', 'profile-edit/:id')] },
];
