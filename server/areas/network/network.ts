import type { Area } from '../../area.ts';
import { directory } from './directory.ts';
import { directoryRoutes } from './endpoints.ts';
import { votes } from './votes.ts';
import { requests } from './requests.ts';

/** The social side: the directory, requests to the network. */
export const network: Area = {
  models: { ...directory, ...requests, ...votes },
  routes: directoryRoutes,
};
