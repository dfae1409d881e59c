import type { Area } from '../../area.ts';
import { directory } from './directory.ts';
import { directoryRoutes } from './endpoints.ts';
import { events } from './events.ts';
import { votes } from './votes.ts';
import { requests } from './requests.ts';

/** The social side: the directory, events, requests to the network. */
export const network: Area = {
  models: { ...directory, ...events, ...requests, ...votes },
  routes: directoryRoutes,
};
