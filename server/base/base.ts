import type { Area } from '../area.ts';
import { accountRoutes } from './accounts.ts';
import { datasetRoutes } from './dataset.ts';
import { deliveryRoutes } from './delivery.ts';
import { attachments } from './attachments.ts';
import { places } from './places.ts';
import { people } from './people.ts';

/** What every other area stands on: model calls, accounts, people, companies, countries, pictures. */
export const base: Area = {
  models: { ...people, ...places, ...attachments },
  routes: [...datasetRoutes, ...accountRoutes, ...deliveryRoutes],
};
