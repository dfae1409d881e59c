import type { Area } from '../../area.ts';
import { form } from '../../http/routes.ts';
import { listedEvents } from '../network/listed.ts';
import { lists } from '../network/pages.ts';
import { eventModels } from './models.ts';
import { searchPlaces } from './places.ts';
import { register } from './registration.ts';

/** Events: how members find and reserve them, and how managers keep them. */
export const events: Area = {
  models: { ...eventModels, 'res.partner': { methods: { name_search: searchPlaces } } },
  routes: [
    form('/app/events', lists('event.event', listedEvents)),
    form('/app/event/:id/registration/confirm', register),
  ],
};
