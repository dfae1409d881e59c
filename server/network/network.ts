import type { Area } from '../area.ts';
import { directory } from './directory.ts';
import { directoryRoutes } from './endpoints.ts';
import { events } from './events.ts';
import { votes } from './votes.ts';
import { wall } from './wall.ts';

/** The social side: the directory, events, the wall, requests to the network. */
export const network: Area = {
  models: { ...directory, ...events, ...wall, ...votes },
  routes: directoryRoutes,
};
