import type { Area } from '../area.ts';
import { accountRoutes } from './accounts.ts';
import { attachments } from './attachments.ts';
import { datasetRoutes } from './dataset.ts';
import { deliveryRoutes } from './delivery.ts';
import { people } from './people.ts';
import { places } from './places.ts';

/** What every other area stands on: model calls, accounts, people, companies, countries, pictures. */
export const base: Area = {
  models: { ...people, ...places, ...attachments },
  routes: [...datasetRoutes, ...accountRoutes, ...deliveryRoutes],
};
