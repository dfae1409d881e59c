import type { Area } from '../../area.ts';
import { directory } from './directory.ts';
import { directoryRoutes } from './endpoints.ts';
import { addMemberWizard } from './members.ts';
import { votes } from './votes.ts';

/** The social side: the directory and its votes. */
export const network: Area = {
  models: { ...directory, ...votes, 'generic.group.add.member.wizard': addMemberWizard },
  routes: directoryRoutes,
};
